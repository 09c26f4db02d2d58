/*
 * Makes a real PDF and reads its text back, to check the fallback of the title and the wording of
 * an estimated value.
 */
import { expect, it } from 'vitest'
import { textOfPdf } from '../../../../test/pdfText'
import { pdfMaker } from '../pdfMaker'

it('heads a report of gear that was on no job with its name, and tells which value is only estimated', async () => {
  // Project and rental are both empty, which leaves the name of the first item as the title.
  const file = await pdfMaker.makePdf({
    kind: 'damageReport',
    locale: 'en',
    createdAt: '2026-06-01T00:00:00Z',
    data: {
      project: '',
      rental: '',
      date: '2026-05-31T10:00',
      location: '',
      kind: 'Damaged',
      severity: 'Minor',
      description: 'It fell from the cart.',
      policeNumber: '',
      cost: null,
      currency: 'EUR',
      responsible: [],
      witnesses: [],
      items: [
        { name: 'Skerra 7', serials: 'SK-1', value: 900, isEstimated: true, cover: 'Uninsured', policy: '' },
      ],
      photos: [],
    },
  })
  // The default keeps page a string even if no page came back, so the expectations fail with a
  // readable message.
  const [page = ''] = await textOfPdf(file)
  expect(page.split('\n')[1]).toContain('Skerra 7') // below the kind of paper
  expect(page).toMatch(/≈ .*900.*\nestimated/)
})
