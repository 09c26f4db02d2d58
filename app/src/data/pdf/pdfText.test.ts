/*
 * Tests which texts are reported as losing letters on paper, and how a finished document breaks
 * long words.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../test/pdfText'
import { pdfMaker } from './pdfMaker'
import { unprintableAmong } from './pdfText'

it('names what a paper would print without some of its letters', () => {
  const printed = ['Łukasz Żółć', 'Çağrı Şahin', 'Γιώργος', 'Дмитро', 'Nguyễn', 'Zoë 🎬', '', undefined]
  // One lost letter is enough: "東京 Film" is reported whole although "Film" can be printed. The
  // film sign above is lost too, but is no letter.
  const lost = ['محمد عبد الله', 'דוד Film', '東京 Film', 'สมชาย']
  expect(unprintableAmong([...printed, ...lost])).toEqual(lost)
})

it('breaks a word only where it is longer than its whole line', async () => {
  const name = 'Dokumentarfilme und Unterwasseraufnahmen'
  const data = { renter: 'Mira', name, start: '', end: '', groups: [] }
  const paper = { kind: 'subrentalGearList' as const, locale: 'de', createdAt: '2027-01-02T10:00:00Z', data }
  const [text] = await textOfPdf(await pdfMaker.makePdf(paper))
  expect(text).toMatch(/Dokumentarfilme und\s+Unterwasseraufnahmen/)
})
