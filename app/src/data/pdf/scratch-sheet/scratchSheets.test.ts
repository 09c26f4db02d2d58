/*
 * Makes whole PDFs of scratch sheets and reads their text back page by page, so that the choice of
 * blocks, their order and the page breaks are tested together. The place of a mark is tested by
 * itself, since text alone does not show it.
 */
import { expect, it } from 'vitest'
import { createBaselineVersion, createDraftFrom } from '@/data/owned-gear'
import { textOfPdf } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { makeDocument } from '..'
import { placeMarkerForPdf } from './drawSheet'

it('prints each item on a page of its own, with its marks, or room to write where there is no sheet', async () => {
  stubPdfWorker()
  const mark = { id: 'm', x: 20, y: 50, part: 'front', note: 'Scratch', layer: 'new' }
  const baseline = createBaselineVersion({ uid: 'mira', markers: [mark] })
  const version = createDraftFrom(baseline, { uid: 'mira', purpose: 'maintenance' })
  const lens = { name: 'Lens 35', diagram: 'lens', mount: 'PL' } as const
  // The first item has both versions, the second has neither, and the third lacks the baseline it
  // would be compared with.
  const items = [
    { ...lens, baseline, version },
    { name: 'Monitor 7', diagram: 'monitor', mount: '' } as const,
    { ...lens, name: 'Lens 50', version },
  ]
  const pages = await textOfPdf(await makeDocument('scratchSheets', 'en', { mode: 'compare', items }))
  expect(pages).toHaveLength(3)
  // The s flag lets the dots run across line breaks, so this checks the order: name, mark, footer.
  expect(pages[0]).toMatch(/Lens 35.*Front x: 20, y: 50 Scratch.*Maintenance · Draft.*mira/s)
  expect(pages[1]).toContain('No version available')
  const empty = await makeDocument('scratchSheets', 'en', { mode: 'blank', items: [] })
  expect((await textOfPdf(empty)).join()).toContain('No gear items selected for Condition Check-In.')
})

// A lens is only doubled; a monitor also gets its margins, as in 2 * 176 + 8 = 360.
it.each([
  ['lens', { x: 100, y: 50 }, { x: 200, y: 100 }],
  ['monitor', { x: 16, y: 12 }, { x: 40, y: 28 }],
  ['monitor', { x: 176, y: 102 }, { x: 360, y: 208 }],
] as const)('puts marks of a %s at their place on paper', (diagram, marker, place) => {
  expect(placeMarkerForPdf(marker, diagram)).toEqual(place)
})
