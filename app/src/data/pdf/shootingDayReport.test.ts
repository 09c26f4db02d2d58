/*
 * Sends raw shooting days through sessionToSdrInput and makeDocument and looks for words in the
 * text of the finished PDF. One day is large enough to need page breaks inside a block, the other
 * has nothing but an id and a date.
 */
import { beforeEach, expect, it } from 'vitest'
import { textOfPdf } from '../../../test/pdfText'
import { stubPdfWorker } from '../../../test/pdfWorker'
import { sessionToSdrInput } from '../shooting-reports'
import { makeDocument } from '.'

beforeEach(stubPdfWorker)

const camera = (letter: string) => ({
  letter,
  name: 'Body',
  metadata: { codec: 'RAW', notes: `Stopped ${letter}` },
  timecode: { tcStart: '08:12:04', dropFrame: false },
})
/**
 * The number is padded to three digits, so A and 1 give "A001" and no label is part of another.
 */
const card = (letter: string, reel: number) => ({
  kind: 'camera',
  cameraLetter: letter,
  cardLabel: `${letter}${String(reel).padStart(3, '0')}`,
  sizeGb: 512,
})
/**
 * The day is spread last and so can replace the id or the date; the cast lets a test leave out the
 * other fields.
 */
const textOf = async (locale: string, day: object, projectName?: string) => {
  const session = sessionToSdrInput({ id: '0b5d27cc-1d41', date: '2026-02-18', ...day } as never, null, {
    projectName,
  })
  return textOfPdf(await makeDocument('shootingDayReport', locale, { session }))
}

it('prints every camera with all its cards, also those of a camera that fills more than a page', async () => {
  const letters = [...'ABCDEFGH']
  // Camera C gets 70 cards, far above the 15 that reportBlock keeps together, so its block has to
  // break; the others have two each.
  const cards = letters.flatMap((letter) =>
    Array.from({ length: letter === 'C' ? 70 : 2 }, (_, index) => card(letter, index + 1)),
  )
  const day = { shootDayNumber: 13, cameraPackages: letters.map(camera), cards, notes: 'Regen ab 15:40' }
  const pages = await textOf('de', day, 'Kaltes Ufer')
  // Joined, because the test does not care on which page something lands.
  const whole = pages.join('\n')
  for (const text of ['Drehtag 13', '18. Februar 2026', 'NDF', 'Regen ab 15:40'])
    expect(whole).toContain(text)
  for (const letter of letters) expect(whole).toContain(`${letter}-CAM · Body`)
  for (const { cardLabel } of cards) expect(whole).toContain(cardLabel)
})

it('is a whole report with nothing but a date', async () => {
  const [page = ''] = await textOf('en', {})
  // Without a number for the day, the title falls back to the first eight characters of the id.
  expect(page).toContain('Session 0b5d27cc')
  // These captions belong to blocks that must vanish altogether when they are empty.
  for (const text of ['Cameras', 'Sound', 'Notes', 'DOP']) expect(page).not.toContain(text)
})
