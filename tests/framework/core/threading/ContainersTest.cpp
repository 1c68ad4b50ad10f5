/*
 * Checks the containers that threads share: where elements go, what empty or badly indexed access
 * gives, and that nothing is lost under load. Most tests use one thread, and some bring in a
 * second or a callback to show when the lock is free or may be taken again.
 */
#include "framework/core/threading/ConcurrentCircularBuffer.h"
#include "framework/core/threading/ConcurrentList.h"
#include "framework/core/threading/ConcurrentQueue.h"
#include "framework/core/threading/ConcurrentValues.h"

#include <gmock/gmock.h>
#include <thread>

namespace Tessane {

using testing::ElementsAre;

TEST(ConcurrentQueue, PutsElementsWhereItIsTold) {
    ConcurrentQueue<int> queue;
    std::vector<int> asked;
    const auto isEven = [&](int number) {
        asked.push_back(number);
        return number % 2 == 0;
    };
    queue.EnqueueBefore(1, isEven);
    queue.EnqueueBefore(2, isEven);
    queue.Enqueue(4);
    queue.EnqueueBefore(7, isEven);
    queue.EnqueueFirst(9);

    // The first call finds nothing to ask about. The second asks about 1 and appends 2; the last
    // asks about 1 and 2 and puts 7 before the 2.
    EXPECT_THAT(asked, ElementsAre(1, 1, 2));
    EXPECT_THAT(queue.CopyToArray(), ElementsAre(9, 1, 7, 2, 4));
    EXPECT_EQ(queue.Peek(), 9);
    EXPECT_EQ(queue.Peek(isEven), 2);
    // No element matches, so the result is the default value of int.
    EXPECT_EQ(queue.FirstOrDefault([](int number) { return number > 9; }), 0);
    EXPECT_EQ(queue.Dequeue(), 9);

    std::vector<int> seen;
    queue.ExecuteForEach([&](int number) { seen.push_back(number * queue.Count()); });  // takes the lock again
    EXPECT_THAT(seen, ElementsAre(4, 28, 8, 16));
}

TEST(ConcurrentQueue, OnlyPeekFailsWhenItIsEmpty) {
    ConcurrentQueue<std::string> queue;
    EXPECT_EQ(queue.Dequeue(), "");
    EXPECT_FALSE(queue.TryDequeue());
    EXPECT_THROW(queue.Peek(), std::logic_error);
    // Needs another thread, since the lock can be taken again by the thread that holds it. If Peek
    // had kept it when throwing, the join at the end of this statement would hang.
    std::jthread([&] { queue.Enqueue("the lock is free again"); });
}

TEST(ConcurrentQueue, AClearedElementMayUseTheQueueAsItEnds) {
    ConcurrentQueue<std::shared_ptr<void>> queue;
    // A shared_ptr made with a deleter calls it even for a null pointer. Here that happens inside
    // Clear, whose elements must therefore end after the queue is in order again, or the new one
    // would be lost.
    queue.Enqueue({nullptr, [&](void*) { queue.Enqueue(nullptr); }});
    queue.Clear();
    EXPECT_EQ(queue.Count(), 1);
}

TEST(ConcurrentList, ChangesByIndexAndByValue) {
    ConcurrentList<int> list({1, 2, 3, 2, 5});
    ConcurrentList<int> clone = list.Clone();
    EXPECT_TRUE(list.Remove(2));
    EXPECT_FALSE(list.Remove(9));
    // An index equal to the count appends: 1, 3, 2, 5 becomes 1, 3, 2, 5, 6. With the next two
    // changes 7, 5, 6 remain, so below, 4 is too far.
    list.Insert(4, 6);
    list.Set(0, 7);
    list.RemoveRange(1, 2);
    EXPECT_EQ(list.IndexOf(6), 2);
    EXPECT_THAT(clone.Snapshot(), ElementsAre(1, 2, 3, 2, 5));

    std::vector<int> array(4);
    EXPECT_THROW(list.Get(-1), std::out_of_range);
    EXPECT_THROW(list.Insert(4, 0), std::out_of_range);
    EXPECT_THROW(list.RemoveAt(3), std::out_of_range);
    EXPECT_THROW(list.RemoveRange(1, -1), std::out_of_range);
    // Three elements do not fit from index 2 into four places; from index 1 they do.
    EXPECT_THROW(list.CopyTo(array, 2), std::out_of_range);
    list.CopyTo(array, 1);
    EXPECT_THAT(array, ElementsAre(0, 7, 5, 6));
}

TEST(ConcurrentCircularBuffer, DropsTheOldestAndKeepsItsSlotForReuse) {
    ConcurrentCircularBuffer<int> buffer(3);
    for (const int number : {1, 2, 3, 4}) buffer.Push(number);
    std::vector<int> held;
    buffer.ForEach([&](int number) { held.push_back(number); });
    EXPECT_THAT(held, ElementsAre(2, 3, 4));
    EXPECT_TRUE(buffer.IsFull());
    EXPECT_EQ(buffer.GetLast(), 4);
    // The results fit a ring with one slot more than the capacity: 1 no longer counts, but its
    // slot comes next and still holds it. Reset keeps old values in the slots in the same way,
    // Clear does not.
    EXPECT_EQ(buffer.GetNext(), 1);
    EXPECT_EQ(buffer.Pop(), 2);
    EXPECT_EQ(buffer.Count(), 2);

    buffer.Push(5);
    buffer.Reset();
    EXPECT_FALSE(buffer.ContainsData());
    EXPECT_EQ(buffer.GetLast(), 0);
    EXPECT_EQ(buffer.GetNext(), 5);
    buffer.Clear();
    EXPECT_EQ(buffer.GetNext(), 0);
    EXPECT_EQ(buffer.Size(), 3);
}

TEST(ConcurrentCircularBuffer, HoldsNothingWithoutCapacity) {
    ConcurrentCircularBuffer<int> buffer(0);
    buffer.Push(1);
    EXPECT_EQ(buffer.Pop(), 0);
    EXPECT_EQ(buffer.Count(), 0);
}

TEST(ConcurrentContainers, LoseNothingBetweenThreads) {
    ConcurrentQueue<std::unique_ptr<int>> queue;
    ConcurrentList<int> list;
    ConcurrentCircularBuffer<int> buffer(8);
    ConcurrentLong sum;
    const auto work = [&] {
        for (int number = 1; number <= 500; ++number) {
            queue.Enqueue(std::make_unique<int>(number));
            list.Add(number);
            buffer.Push(number);
            // Each thread adds before it takes, so the queue cannot be empty here and the pointer
            // is not null. The number may be another thread's, which leaves the sum unchanged: 500
            // * 501 / 2 = 125250 for each thread.
            sum += *queue.Dequeue();
            EXPECT_FALSE(list.Snapshot().empty());
            EXPECT_TRUE(list.Remove(number));
        }
    };
    { const std::jthread first(work), second(work), third(work); }
    EXPECT_EQ(sum, 3 * 125250);
    EXPECT_EQ(queue.Count() + list.Count(), 0);
    // Whichever thread pushes last, its last number is 500.
    EXPECT_EQ(buffer.GetLast(), 500);
}

}  // namespace Tessane
