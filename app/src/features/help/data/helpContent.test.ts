import { expect, test, vi } from 'vitest'
import { createHelpContentLoader } from './HelpContentLoader'
import type { HelpTopic } from './helpTopic'
import { searchHelpContent } from './searchHelpContent'
import { withoutFillers } from './withoutFillers'

const topic = (id: string) => ({ id, title: id }) as HelpTopic

test('a topic that could not be read is there the next time', async () => {
  const flaky = vi.fn<() => Promise<HelpTopic>>().mockRejectedValueOnce(new Error('offline'))
  flaky.mockResolvedValue(topic('b'))
  const en = new Map([
    ['a', async () => topic('a')],
    ['b', flaky],
  ])
  const { loadHelpContent, getHelpTopic } = createHelpContentLoader({ en, de: new Map() })
  expect([...(await loadHelpContent('fr')).keys()]).toEqual(['a'])
  expect([...(await loadHelpContent('fr')).keys()]).toEqual(['a', 'b'])
  await loadHelpContent('fr')
  expect(flaky).toHaveBeenCalledTimes(2)
  expect(await getHelpTopic('b', 'de')).toBeNull()
  expect(await getHelpTopic('__proto__')).toBeNull()
})

test.each([
  ['de', 'akku reicht nicht', 'getting-started'],
  ['de', 'Wie kann ich mein Porjekt sichern?', 'backup-restore'],
  ['de', 'kein netz im keller', 'offline-workflow'],
  ['de', 'ladegrät fehlt', 'auto-gear'],
  ['de', 'liste für den verleih', 'provider-system'],
  ['en', 'how do I change many rows?', 'bulk-operations'],
  ['en', 'new phone', 'backup-restore'],
])('answers in %s: %s', async (lang, question, id) => {
  const found = await searchHelpContent(withoutFillers(question), lang)
  expect(found.slice(0, 3).map(({ key }) => key)).toContain(id)
})
