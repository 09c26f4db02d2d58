/*
 * Asks the search real questions and checks which section comes first. The guide index is loaded
 * once and shared; English questions go straight to the search, German ones pass through
 * `askInEnglish` with the built word list first. The last test also searches without guides.
 */
import words from 'virtual:german-words'
import { expect, test } from 'vitest'
import { askInEnglish } from './askInEnglish'
import { loadGuideIndex } from './guideIndex'
import { addressOf, searchDocuments } from './searchDocuments'

const guides = loadGuideIndex()

test.each([
  ["one cable didn't come back", 'faq#a-cable-is-lost'],
  ['who changed my list?', 'collaboration#who-changed-what'],
  ['battery empty before lunch, how many do I need', 'faq#the-battery-is-empty'],
  ['call time changed, does everybody know?', 'faq#the-call-time-has-changed'],
  ['card is full, can I format it', 'faq#the-card-is-full'],
  ['my phone is broken, where are my projects', 'faq#my-phone-is-broken'],
  ['how do I get paid for overtime', 'faq#how-do-i-get-paid-for-overtime'],
  ['rental house wants a list as PDF', 'faq#how-do-i-send-the-list'],
  ['I deleted the project by mistake', 'faq#i-deleted-a-project'],
  ['no network on set, does it save?', 'faq#does-it-save-without-a-network'],
  ['forgoten pasword', 'authentication#forgotten'],
  ['step 4: export', 'quickstart#step-4-export-to-pdf'],
])('"%s" leads to %s', async (question, address) => {
  // The index is a promise, so each case awaits the same load instead of starting its own.
  const found = searchDocuments(question, await guides)
  // Only the first answer counts. An empty result fails the case as well, since `addressOf` cannot
  // take apart undefined.
  expect(addressOf(found[0] as (typeof found)[0])).toContain(`/user/${address}`)
})

test.each([
  ['Akku leer vor der Mittagspause', 'faq#the-battery-is-empty'],
  ['Kabel fehlt', 'faq#a-cable-is-lost'],
  ['Kein Netz am Set, speichert es trotzdem?', 'faq#does-it-save-without-a-network'],
  ['Wie schreibe ich eine Rechnung', 'faq#can-i-write-quotes-and-invoices'],
  ['Packliste', 'device_library#using-devices-in-gear-lists'],
])('the English guides answer "%s" with %s', async (question, address) => {
  const index = await guides
  // The same index serves both steps: the question is put into English with its help and then
  // searched in it.
  const found = searchDocuments(askInEnglish(question, words, index), index)
  expect(addressOf(found[0] as (typeof found)[0])).toContain(`/user/${address}`)
})

test('documents for developers are found by their titles, also before the guides are there', async () => {
  // With undefined there are no answers from guides, so headings found by title have to lead.
  for (const index of [await guides, undefined])
    expect(searchDocuments('data layer', index)[0]?.document.path).toBe('dev/DATA_LAYER.md')
})
