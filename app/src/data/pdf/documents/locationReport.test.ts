import { expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'

it('ends no page with the heading of a section, or with the name of a field', async () => {
  const lastLines: (string | undefined)[] = []
  for (let count = 55; count < 59; count++) {
    const address = Array.from({ length: count }, (_, index) => `Line ${index}`).join('\n')
    const location = { id: 'shed', name: 'Boat shed', address, powerNotes: '63 A, red' }
    const file = await pdfMaker.makePdf({
      kind: 'locationReport',
      locale: 'en',
      createdAt: '2027-03-02T00:00:00Z',
      data: {
        project: 'Night',
        locations: [{ isSet: false, status: '', photos: [], scenes: [], location }],
      },
    })
    const [page = ''] = await textOfPdf(file)
    const lines = page.split('\n').filter((line) => line.trim())
    lastLines.push(lines[lines.findIndex((line) => line.includes('Page 1 of')) - 1])
  }
  expect(lastLines.filter((line) => !/^(Line|63 A)/.test(line ?? ''))).toEqual([])
})
