/*
 * Checks the layouts that papers are printed with: what is kept of a stored style, which sizes
 * follow from it, and how a layout is stored, frozen with an invoice and completed with what the
 * law asks for. The functions are called directly with small literals. Time goes in as a fixed
 * string, so expected records need no clock.
 */
import { expect, it } from 'vitest'
import type { PdfTemplate } from '@/data/records/pdfTemplates'
import {
  buildPdfTemplateRecord,
  defaultBlocks,
  docKinds,
  ensureDocumentMetaBlock,
  freezeRenderedTemplate,
  type LayoutBlock,
  lawfulBlocks,
  missingByLaw,
  resolveLayoutTemplate,
  resolvePageTheme,
  sanitizePageStyle,
} from '.'

const nowIso = '2026-02-19T08:00:00.000Z'

// A size of 40 is pulled down to the limit of 16, the colour loses its space, and `other` goes
// because no reader exists for it. Where nothing is left, the answer is null, not an empty object.
it.each([
  [[], null],
  ['x', null],
  [{ fontSize: 'x', margins: 'none', accentColor: 'red' }, null],
  [
    { fontSize: 40, accentColor: ' #336699 ', other: 1 },
    { fontSize: 16, accentColor: '#336699' },
  ],
])('keeps of the page style %j what is valid', (given, kept) => {
  expect(sanitizePageStyle(given)).toEqual(kept)
})

it.each([
  [{ fontSize: 7 }, [6, 6, 5, 15]],
  [{}, [9, 8, 7, 18]],
  [{ fontSize: 16 }, [15, 14, 13, 24]],
])('derives all sizes from that of the text: %j', (style, sizes) => {
  // No preset is called 'wide', so the normal margins apply: 595.28 - 40 - 40 = 515.28.
  const { small, tiny, micro, titleSize, contentWidth } = resolvePageTheme({ ...style, margins: 'wide' })
  expect([small, tiny, micro, titleSize]).toEqual(sizes)
  expect(contentWidth).toBeCloseTo(515.28)
})

it('builds records from what they may hold', () => {
  const record = buildPdfTemplateRecord({ docKind: 'quote', createdAt: 'then', evil: 1 }, nowIso)
  expect(record).toMatchObject({ createdAt: 'then', updatedAt: nowIso, archivedAt: null })
  expect([record.blocks, 'evil' in record]).toEqual([defaultBlocks('quote'), false])
  expect(() => buildPdfTemplateRecord({ docKind: 'letter' }, nowIso)).toThrow("unknown docKind 'letter'.")
})

it('keeps with an issued invoice the layout that it was made with', () => {
  const blocks: LayoutBlock[] = [{ id: 'a', kind: 'totals' }]
  const template: PdfTemplate = { id: 't', docKind: 'invoice', isDefault: true, blocks }
  const pick = (entity: object, enabled = true) =>
    resolveLayoutTemplate({ entity, docKind: 'invoice', pdfTemplates: [template], enabled })
  const issued = { status: 'finalized' }
  const frozen = freezeRenderedTemplate(issued, template, nowIso)
  // Changes the live layout after the freeze: the snapshot is a deep copy and still has one block.
  // It is found even with `enabled` false, because it is looked up first.
  blocks.push({ id: 'b', kind: 'footer' })
  expect(pick(frozen, false)?.blocks).toEqual([{ id: 'a', kind: 'totals' }])
  // An issued or pending invoice without a snapshot never falls back to the live default; `{}`
  // counts as a draft, but own layouts are off.
  expect([pick(issued), pick({ status: 'pending' }), pick({}, false)]).toEqual([null, null, null])
  expect(pick({ status: 'draft' })).toMatchObject({ id: 't' })
  expect(freezeRenderedTemplate(issued, { blocks: [] }, nowIso)).toBe(issued)
})

it('puts the particulars behind the first address', () => {
  const two: LayoutBlock[] = [
    { id: '1', kind: 'address' },
    { id: '2', kind: 'address' },
  ]
  expect(ensureDocumentMetaBlock(two).map(({ id }) => id)).toEqual(['1', '__documentMeta_backfill__', '2'])
})

it('never prints an invoice without what the law asks for', () => {
  for (const kind of docKinds) expect(missingByLaw(kind, defaultBlocks(kind))).toEqual([])
  const bare: LayoutBlock[] = [
    { id: 'h', kind: 'header' },
    { id: 'm', kind: 'documentMeta', showDueDate: true },
    { id: 'l', kind: 'lineItemTable', columns: ['unitPrice'] },
  ]
  expect(missingByLaw('invoice', bare)).toHaveLength(5)
  const whole = lawfulBlocks('invoice', bare)
  expect(missingByLaw('invoice', whole)).toEqual([])
  expect(whole.map(({ kind }) => kind)).toEqual([
    'header',
    'address',
    'documentMeta',
    'lineItemTable',
    'totals',
    'customText',
  ])
  expect(lawfulBlocks('quote', bare)).toEqual(bare)
})
