import type { Content, ContentTable } from 'pdfmake/interfaces'
import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { ItemGroup, NoteKind } from '@/data/rental'
import { formatDateTime } from '@/shared/utils/dates'
import { formatPdfDate, formatPdfPeriod } from '@/shared/utils/paperDates'
import { formatQuantity } from '@/shared/utils/quantity'
import { appendNoteScans, type Scan } from '../handover/appendNoteScans'
import { partsOfLine } from '../handover/partsOfLine'
import { type PaperSignature, signatureColumn } from '../handover/signatureColumn'
import { type Fact, keepRowsWithNext, keepWithNext, paperDocument, paperFacts, paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { type ScratchSheetItem, sheetOf } from '../scratch-sheet/sheetOf'

export interface HandoverLine {
  name: string
  /** Units of this note. */
  quantity: number
  parts: { name: string; quantity: number }[]
  serials: string[]
  isChecked: boolean
  /** What is broken or missing: which unit and part, where the line has several. */
  issues: { what: string; condition: Exclude<ReturnCondition, 'ok'> }[]
  note: string
  categoryId?: string | undefined
}

interface Party {
  name: string
  lines: string[]
}

export interface HandoverNote {
  kind: NoteKind
  /** Whether this is one of several notes. */
  isPartial: boolean
  /** What the sub-rental or its project is called. */
  name: string
  reference: string
  /** "YYYY-MM-DD" */
  day: string
  renter: Party
  owner: Party
  logo?: string
  /** "2026-10-24T08:00", as clocks there show it. */
  pickup: { at: string; place: string }
  return: { at: string; place: string }
  period: { start: string; end: string }
  groups: ItemGroup<HandoverLine>[]
  remarks: string
  signatures: Omit<PaperSignature, 'label'>[]
  /** The condition in which lenses and monitors go out, a page each behind the note. */
  sheets: ScratchSheetItem[]
  /** What was signed on paper; it stands last. */
  scans: Scan[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    handoverNote: HandoverNote
  }
}

const appointment = (label: string, { at, place }: HandoverNote['pickup']): Fact => {
  const moment = formatDateTime(at)
  const time = moment ? [moment] : []
  return {
    label,
    values: time.length || !place ? time : [place],
    ...(time.length && place && { remark: place }),
  }
}

function lineTable(groups: HandoverNote['groups'], paper: Paper): Content[] {
  const { t, locale, colors } = paper
  const conditions = {
    damaged: t('checklists.return.damaged', 'Damaged'),
    missing: t('checklists.return.missing', 'Missing'),
  }
  const row = ({ name, quantity, parts, serials, isChecked, issues, note }: HandoverLine) => {
    const found = issues.map(({ what, condition }) =>
      what ? `${what}: ${conditions[condition]}` : conditions[condition],
    )
    const state = found.join(', ') || (isChecked ? t('checklists.return.ok', 'OK') : '')
    return [
      { text: pdfRuns(isChecked ? '☑' : '☐') },
      `${formatQuantity(quantity, locale)}×`,
      {
        stack: [{ text: pdfRuns(name), bold: true }, ...partsOfLine(parts, quantity, paper)],
      },
      { text: pdfRuns(serials.join(', '), {}, 18) },
      { text: pdfRuns([state, note].filter(Boolean).join('. ')), bold: found.length > 0 },
    ]
  }
  return groups.flatMap((group): Content[] => [
    groups.length > 1 || !group.isUncategorized
      ? {
          text: pdfRuns(group.name),
          bold: true,
          fontSize: 11,
          color: colors.category,
          margin: [0, 4, 0, 2],
          headlineLevel: 1,
        }
      : '',
    paperTable(
      paper,
      [
        { title: '', width: 14 },
        { title: '', width: 30, align: 'right' },
        { title: t('subrentals.form.item', 'Item') },
        { title: t('handover.paper.serials', 'Serial number'), width: 110 },
        { title: t('handover.paper.condition', 'Condition, note'), width: 130 },
      ],
      group.items.map(row),
    ),
  ])
}

/** Nobody signs on a page that names no gear: the last row goes there, too. */
function withSignatures(tables: readonly Content[], signatures: Content[]): Content[] {
  const last = tables.at(-1) as ContentTable | undefined
  if (!last) return signatures
  const { body } = last.table
  // A single row cannot leave its head: heading, table and signatures move together.
  if (body.length < 3)
    return [...tables.slice(0, -2), { unbreakable: true, stack: [...tables.slice(-2), ...signatures] }]
  const kept: ContentTable = { ...last, table: { ...last.table, body: keepRowsWithNext(body) } }
  return [...tables.slice(0, -1), kept, ...signatures]
}

/** What went out or came back, in which state, and who signed for it. */
const handoverNote: PdfDocument<HandoverNote> = {
  build: (note, paper) => {
    const { t, locale } = paper
    const isDelivery = note.kind === 'delivery'
    const units = note.groups.reduce(
      (sum, { items }) => sum + items.reduce((count, { quantity }) => count + quantity, 0),
      0,
    )
    const period = formatPdfPeriod(note.period, locale)
    const labels = isDelivery
      ? [t('handover.pickedUpBy', 'Picked up by'), t('handover.handedOverBy', 'Handed over by')]
      : [t('handover.returnedBy', 'Returned by'), t('handover.receivedBy', 'Received by')]
    const kind = isDelivery
      ? t('subrentals.document.deliveryNote', 'Delivery note')
      : t('subrentals.document.returnNote', 'Return note')
    const part = isDelivery
      ? t('handover.addDelivery', 'Additional delivery')
      : t('handover.addReturn', 'Partial return')
    const party = (label: string, { name, lines }: Party): Fact => ({
      label,
      values: name ? [name] : [],
      remark: lines.join('\n'),
    })
    return paperDocument(paper, {
      kind,
      title: note.name || note.renter.name || kind,
      ...(note.isPartial && { subtitle: part }),
      ...(note.reference && { mark: note.reference }),
      aside: [formatPdfDate(note.day, locale)],
      ...(note.logo && { logo: note.logo }),
      content: [
        ...paperFacts(paper, [
          party(t('subrentals.form.renter', 'Renter'), note.renter),
          party(t('handover.paper.owner', 'Owner'), note.owner),
        ]),
        ...paperFacts(paper, [
          appointment(t('subrentals.form.pickup', 'Pickup'), note.pickup),
          appointment(t('subrentals.form.return', 'Return'), note.return),
          { label: t('subrentals.form.period', 'Period'), values: period ? [period] : [] },
          { label: t('handover.paper.units', 'Units'), values: [formatQuantity(units, locale)] },
        ]),
        ...withSignatures(lineTable(note.groups, paper), [
          note.remarks ? keepWithNext({ text: pdfRuns(note.remarks), margin: [0, 0, 0, 8] }) : '',
          {
            unbreakable: true,
            margin: [0, 12, 0, 0],
            columnGap: 24,
            columns: note.signatures.map((signature, index) =>
              signatureColumn({ ...signature, label: labels[index] ?? '' }, paper),
            ),
          },
        ]),
        ...note.sheets.map(
          (sheet): Content => ({ pageBreak: 'before', stack: sheetOf(sheet, { mode: 'filled' }, paper) }),
        ),
      ],
    })
  },
  finish: (file, { scans }) => appendNoteScans(file, scans),
}
export default handoverNote
