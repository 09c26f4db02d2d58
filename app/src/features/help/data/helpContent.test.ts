/*
 * Checks the loader with small stub maps, and the whole search with the content that `findTopics`
 * loads by itself. The search tables go through spelling, idioms, verb joining and ranking at
 * once, so new wording in one topic or another weight can push the expected answer out of a row
 * that looks unrelated.
 */
import { expect, test, vi } from 'vitest'
import { findTopics } from './findTopics'
import { createHelpContentLoader } from './HelpContentLoader'
import type { HelpTopic } from './helpTopic'

const topic = (id: string) => ({ id, title: id }) as HelpTopic

test('a topic that could not be read is there the next time', async () => {
  // Fails on the first call and answers from the second on, like a connection that comes back.
  const flaky = vi.fn<() => Promise<HelpTopic>>().mockRejectedValueOnce(new Error('offline'))
  flaky.mockResolvedValue(topic('b'))
  const en = new Map([
    ['a', async () => topic('a')],
    ['b', flaky],
  ])
  const { loadHelpContent, getHelpTopic } = createHelpContentLoader({ en, de: new Map() })
  // 'fr' is in neither map, so these loads fall back to English.
  expect([...(await loadHelpContent('fr')).keys()]).toEqual(['a'])
  expect([...(await loadHelpContent('fr')).keys()]).toEqual(['a', 'b'])
  // Both topics are kept by now, so a third load must not call `flaky` again: its two calls are
  // the failed one and the repeat.
  await loadHelpContent('fr')
  expect(flaky).toHaveBeenCalledTimes(2)
  // No fallback here: 'de' has a map, though an empty one, so the English 'b' is not given
  // instead.
  expect(await getHelpTopic('b', 'de')).toBeNull()
  // An id that plain objects answer to by inheritance must count as unknown.
  expect(await getHelpTopic('__proto__')).toBeNull()
})

/**
 * The order within the three is left open: a row fails only when its topic falls to fourth place
 * or lower.
 */
const firstThree = async (question: string, lang: string) =>
  (await findTopics(question, lang)).slice(0, 3).map(({ key }) => key)

// 'wen rufe ich an' relies on the joined verb: 'rufe' finds 'an' two words later and becomes
// 'anrufe', provided the vocabulary knows the stem.
test.each([
  ['de', 'akku reicht nicht', 'getting-started'],
  ['de', 'Wie kann ich mein Porjekt sichern?', 'backup-restore'],
  ['de', 'kein netz im keller', 'offline-workflow'],
  ['de', 'ladegrät fehlt', 'auto-gear'],
  ['de', 'liste für den verleih', 'provider-system'],
  ['de', 'sicherungskopie auf festplatte', 'backup-restore'],
  ['de', 'gelöschtes projekt', 'trash'],
  ['de', 'wir geben zu viel miete aus', 'analytics'],
  ['en', 'make an ofer for a customer', 'quotes'],
  ['en', 'app wont strat', 'troubleshooting'],
  ['en', 'gear that never came home', 'return-followup'],
  ['de', 'lohnt sich der werbedreh', 'accounting-profitability'],
  ['de', 'eine kollegin hat sich meine kamera geliehen', 'subrental'],
  ['de', 'liferschein drucken', 'delivery-notes'],
  ['de', 'hat sich mein gimbl schon bezahlt gemacht', 'own-gear-roi'],
  ['de', 'gewiter am drehtag', 'weather'],
  ['en', 'what voltage does this light need', 'device-library'],
  ['en', "i don't want my producer to see my rates", 'privacy'],
  ['en', 'how do I change many rows?', 'bulk-operations'],
  ['en', 'new phone', 'backup-restore'],
  ['en', 'print the gear list', 'getting-started'],
  ['en', 'how do i add a camera', 'getting-started'],
  ['en', 'no internet on set', 'offline-workflow'],
  ['en', 'lens is broken', 'damage-reports'],
  ['en', 'merge two pdfs', 'pdf-tools'],
  ['de', 'mwst voranmeldung', 'accounting-reports'],
  ['de', 'unterschrift auf dem handy', 'e-signature'],
  ['de', 'wen rufe ich an', 'contacts'],
  ['de', 'fahrtkosten abrechnen', 'expenses'],
  ['en', 'who is vegetarian on the crew', 'contacts'],
  ['en', "i can't log in", 'account-security'],
  ['de', 'budget planen', 'production-dashboard'],
  ['de', 'wie schreibe ich meine kamera ab', 'accounting-reports'],
  ['de', 'e-rechnung empfangen', 'expenses'],
])('answers in %s: %s', async (lang, question, id) => {
  expect(await firstThree(question, lang)).toContain(id)
})

// 'kien netz im kellr' has to reach the same topic as 'kein netz im keller' above.
test.each([
  ['wie lange helt der aku', 'getting-started'],
  ['dispo für morgn verschiken', 'call-sheets'],
  ['kien netz im kellr', 'offline-workflow'],
  ['objektiv runtergefaln und gesprugen', 'damage-reports'],
  ['zweite asistentin ins projket einladen', 'collaboration'],
  ['wo trage ich überstuden und nachtzuschlg ein', 'time-tracking'],
  ['quitung fürs parken fotografiern', 'expenses'],
  ['karte kopirt, darf ich sie formatirn?', 'data-management'],
  ['pdf ist zu gros zum verschiken', 'pdf-tools'],
  ['projekt aus versehn gelösct', 'trash'],
  ['emfänger ist nach der rückgbe weg', 'return-followup'],
  ['regnet es morgn am drehotr', 'weather'],
  ['etiketen scanen geht nicht', 'barcode-tracker'],
  ['handi geklaut, konto spren', 'account-security'],
])('answers on a shooting day, with two typing errors: %s', async (question, id) => {
  expect(await firstThree(question, 'de')).toContain(id)
})
