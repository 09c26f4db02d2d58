/*
 * Makes a camera report of one roll and checks in its text that both takes sharing a number carry
 * the mark.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'

it('marks takes whose number another one has, as the screen does', async () => {
  const take = { date: '2027-03-01', camera: 'A', roll: '1', scene: '12', slate: '3' }
  const file = await pdfMaker.makePdf({
    kind: 'cameraReport',
    locale: 'en',
    createdAt: '2027-03-02T00:00:00Z',
    data: {
      project: 'Night',
      credits: [],
      columns: [{ id: 'take', label: 'Take', defaultVisible: true }],
      rows: [
        { ...take, id: 'a', take: '4' },
        { ...take, id: 'b', take: '5' },
        { ...take, id: 'c', take: '5' },
      ] as never,
      doubled: ['b', 'c'],
    },
  })
  const [page = ''] = await textOfPdf(file)
  // One mark for each id in `doubled`; take 4 stays unmarked.
  expect(page.match(/Number twice/g)).toHaveLength(2)
  // The mark has to follow the number in the text, not precede it.
  expect(page.indexOf('Number twice')).toBeGreaterThan(page.indexOf('5'))
})
