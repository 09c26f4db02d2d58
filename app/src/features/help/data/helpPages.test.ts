/*
 * Tests which topics an address gets and which comes first; bare ids will do, as `topicsFor` reads
 * nothing else of a topic.
 */
import { expect, test } from 'vitest'
import { topicsFor } from './helpPages'
import { topicMeta } from './topicMeta'

const topics = [...topicMeta.keys()].map((id) => ({ id }))

// A section outranks its page: for '/settings#backup' its own topics score at least 3, those of
// '/settings' at most 2.
test.each([
  ['/project/7?tab=gear-list#row', 'auto-gear'],
  ['/accounting/invoices/17', 'invoices'],
  ['/settings', 'settings'],
  ['/settings?section=backup', 'backup-restore'],
  ['/settings#backup', 'backup-restore'],
])('help for %s begins with %s', (address, id) => {
  expect(topicsFor(address, topics)[0]).toBe(id)
})

test('a page without a topic in this language shows its others', () => {
  const german = topics.filter(({ id }) => id !== 'budget-tracking')
  expect(topicsFor('/project/7?tab=budget', german)).toHaveLength(2)
})
