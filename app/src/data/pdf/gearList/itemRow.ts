/*
 * Turns one item of gear into the four cells of its table row: quantity, gap, name and provider.
 * `itemRow` stacks parts, alternative, warnings and annotation below the name, and prints the bare
 * status where `providerCell` has nothing to show. Cameras and providers are looked up in the
 * context, so both have to be collected from the project before the first row is made.
 */
import type { Content, TableCell } from 'pdfmake/interfaces'
import { alternativeText, assignmentsOf, isSplit } from '@/data/projects'
import { cameraColor } from '@/shared/utils/cameraColors'
import { STATUS_AMBER_DARK } from '@/shared/utils/pdfColors'
import { formatQuantity } from '@/shared/utils/quantity'
import type { GearItem } from '@/types'
import { itemDetails, type MergedRow } from '../gearRowTransforms'
import { cameraBadge } from '../paper'
import { pdfRuns, printableText } from '../pdfText'
import { pdfProviderKey } from '../providerCells'
import type { PdfContentOptions } from '../snapshotTypes'
import type { PrintedCamera } from './cameraTable'
import { componentLines, componentsOf } from './componentLines'
import type { PrintContext } from './printContext'
import { type PrintedProviders, providerSquare } from './providerLegend'

export interface ListContext extends PrintContext {
  cameras: PrintedCamera[]
  /**
   * Keyed by `pdfProviderKey`. A provider missing here prints without a name, beside a muted
   * square.
   */
  providers: PrintedProviders
  /** Digits of the longest quantity: names start at one line in all categories. */
  digits: number
  /** Whether the list holds more than the gear of one department. */
  showsDepartments: boolean
}

interface RowStyle {
  /** Colour of the row's change. */
  color?: string
  isRemoved?: boolean
  /** Says in words what a printer without colours cannot show. */
  isNew?: boolean
  /**
   * Moves the name in by 10 points and the lines below it to 20 instead of 10.
   */
  isSetMember?: boolean
  /** What changed, below the name. */
  annotation?: TableCell
}

/** The width of the bold figures that quantities are set in. */
export const digitWidth = 5.08
/**
 * In characters, with the status and the units in front of the name counted in.
 */
const longestUnbroken = 32

export function itemRow(item: GearItem, context: ListContext, style: RowStyle = {}): TableCell[] {
  const { theme, options, digits } = context
  // A missing quantity and a zero both print as 1.
  const quantity = formatQuantity(item.quantity || 1, context.locale)
  const name = nameContent(item, context, style)
  const parts = componentLines(componentsOf(item, options.ownedGear), {
    indentLevel: style.isSetMember ? 2 : 1,
  })
  const instead = alternativeText(item)
  // The replacement is a function because a plain string would have its `$&` or `$1` read as
  // patterns.
  const alternative = instead && {
    text: pdfRuns(context.t('items.alternative.line').replace('{text}', () => instead)),
    fontSize: 7.5,
    color: theme.details,
    margin: [style.isSetMember ? 20 : 10, 1, 0, 0] as [number, number, number, number],
  }
  const annotation = style.annotation && { stack: [style.annotation], margin: [0, 3, 0, 1] }
  const warnings = warningsOf(item, options).map(
    (text): Content => ({ text: pdfRuns(text), fontSize: 7, color: STATUS_AMBER_DARK, margin: [0, 1, 0, 0] }),
  )
  // Sorts out what is absent, so that a plain item keeps its bare name without a stack around it.
  const below = [parts, alternative, ...warnings, annotation].filter((line) => !!line)
  // The order matches the four column widths of the category table. The left margin lines the
  // figures up on the right: with 3 digits in the list, "12" moves in by one figure, 5.08 points.
  return [
    {
      text: `${quantity}x`,
      bold: true,
      color: theme.quantity,
      margin: [digitWidth * Math.max(0, digits - quantity.length), 0, 0, 0],
    },
    '',
    below.length ? ({ stack: [name, ...below] } as TableCell) : name,
    providerCell(item, context) ?? {
      text: pdfRuns(statusText(item, context)),
      style: 'statusCell',
      color: theme.status,
    },
  ]
}

/** A printed row may stand for several of the list. */
export const warningsOf = (
  { id, _mergedSourceIds = [id] }: MergedRow,
  { warnings = {} }: Pick<PdfContentOptions, 'warnings'>,
): string[] => [...new Set(_mergedSourceIds.flatMap((source) => warnings[source] ?? []))]

function nameContent(item: GearItem, context: ListContext, style: RowStyle): Content {
  const { theme, t, translate } = context
  // Nobody shall pack a canceled item because the status column was left out.
  const isStruck = style.isRemoved || item.status === 'canceled'
  const decoration = isStruck ? ({ decoration: 'lineThrough' } as const) : {}
  const details = printableText(itemDetails(item))
  const text = [
    ...pdfRuns(printableText(item.name) || t('project.diff.unnamed'), {
      bold: true,
      color: style.color ?? theme.item,
      ...decoration,
    }),
    ...(details ? pdfRuns(` - ${details}`, { color: style.color ?? theme.details, ...decoration }) : []),
    ...(style.isNew
      ? pdfRuns(` (${translate('diff.category.new', 'NEW')})`, {
          fontSize: 7,
          italics: true,
          color: style.color,
        })
      : []),
  ]
  const badges = cameraBadges(item, context)
  const margin: [number, number, number, number] = [style.isSetMember ? 10 : 0, 0, 0, 0]
  // Badges stand in columns of their own, so a long name wraps beside them and not beneath.
  return badges.length
    ? { columns: [...badges.map((camera) => cameraBadge(camera)), { width: '*', text }], margin }
    : { text, margin }
}

interface CameraBadge {
  letter: string
  color: string
}

/** "AA" of "AA Cam": the 27th camera is not the first. */
const letterIn = (reference: string): string =>
  (/^[A-Z]{2}(?= )/i.exec(reference)?.[0] ?? reference.charAt(0)).toUpperCase()

/** Each camera of an item once, A first, whichever of its units came first. */
export function cameraBadges(
  item: GearItem,
  { cameras, options }: Pick<ListContext, 'cameras' | 'options'>,
): CameraBadge[] {
  const { cameraAssignments, cameraAssignment } = item
  // A filled list outranks the single field, which is then ignored.
  const references =
    Array.isArray(cameraAssignments) && cameraAssignments.length ? cameraAssignments : [cameraAssignment]
  // Shorter letters come first, since the alphabet alone would put "AA" before "B". A missing
  // reference becomes an empty text and ends without a badge.
  const letters = [...new Set(references.map((reference) => letterIn(reference ?? '')))].sort(
    (a, b) => a.length - b.length || a.localeCompare(b),
  )
  // A letter that no printed camera bears still gets a badge if it is a single one: "C" is 67 - 65
  // = 2 and takes the colour of index 2. Unknown double letters are dropped.
  const badges = letters.flatMap((letter): CameraBadge[] => {
    const known = cameras.find((camera) => camera.letter === letter)
    if (known) return [{ letter, color: known.color }]
    return /^[A-Z]$/.test(letter)
      ? [{ letter, color: cameraColor(letter.charCodeAt(0) - 65, options.cameraColors).color }]
      : []
  })
  // Only an item without any badge falls back on the camera of its package.
  const own = badges.length ? undefined : cameras.find(({ camera }) => camera.id === item.packageId)
  return own ? [{ letter: own.letter, color: own.color }] : badges
}

/**
 * Empty for "needed" as well, so the column speaks up only about items in another state.
 */
function statusText(item: GearItem, { options, translate }: ListContext): string {
  const { status } = item
  return options.showStatus && status && status !== 'needed' ? translate(`status.${status}`, status) : ''
}

/**
 * Null makes `itemRow` print the status alone; otherwise the status leads the first provider's
 * line, so it is never lost with the cell.
 */
function providerCell(item: GearItem, context: ListContext): TableCell | null {
  const { options, providers, theme } = context
  if (options.showProviders === false) return null
  const assignments = assignmentsOf(item)
  const byKey = new Map(assignments.map((assignment) => [pdfProviderKey(assignment), assignment]))
  if (!byKey.size) return null
  // Two assignments to one provider fall together in the map, and only the later one's quantity
  // survives. Units are therefore printed only when nothing fell together.
  const showsUnits = byKey.size === assignments.length && isSplit(item)
  const status = statusText(item, context)
  const lines = [...byKey].map(([key, assignment], position): Content => {
    const provider = providers.get(key)
    const name = `${showsUnits ? `${formatQuantity(assignment.quantity, context.locale)}x ` : ''}${provider?.name ?? ''}`
    const prefix = status && position === 0 ? `${status} · ` : ''
    return {
      columnGap: 5,
      columns: [
        {
          width: '*',
          text: pdfRuns(prefix + name),
          style: 'statusCell',
          color: theme.status,
          // Beside a long item name the generator would narrow this column and break short names too.
          noWrap: prefix.length + name.length <= longestUnbroken,
        },
        providerSquare(provider?.color ?? theme.muted),
      ],
    }
  })
  return lines.length === 1 ? (lines[0] as TableCell) : { stack: lines }
}
