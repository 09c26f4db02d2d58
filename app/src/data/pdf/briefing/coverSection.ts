/*
 * Builds the opening page of the briefing as pdfmake content: a header, two rows of cards and a
 * wide card for the lenses. Each card builder takes the same context and returns null when it has
 * nothing to show, so missing data leaves no empty card. The two pairs of cards are laid out
 * separately, so a card from the second pair can't move up into a gap in the first. The builders
 * only read the context and can be called in any order.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import { measureText, millimetres } from '@/data/camera-optics'
import { formatWeight } from '@/shared/utils/formatWeight'
import { formatQuantity } from '@/shared/utils/quantity'
import { getUserUnits } from '@/shared/utils/units'
import { buildSectionCard, type Card, cardGap, layoutCards, pageWidth } from './briefingCards'
import type { BriefingContext, BriefingLens, LensFacts } from './briefingData'
import {
  eyebrow,
  formatDateRangeCompact,
  hasContent,
  ink,
  joined,
  letterBadge,
  renderKeyValueList,
  withDividers,
  words,
} from './briefingHelpers'

/**
 * Lengths in points for the dividers between rows, here for a card of one column. They are fixed
 * numbers, so they have to be adjusted by hand when the widths of cards change.
 */
const half = 220
/**
 * The same for a card that spans two columns, as the one for lenses does.
 */
const whole = 480

/**
 * Fits crew members as well as contacts, so each field may be missing.
 */
interface Person {
  name?: string
  role?: string
  phone?: string
  email?: string
}

/** A name with its role, and how to reach them. */
const personRow = ({ name, role, phone, email }: Person): Content => ({
  stack: [
    {
      columns: [
        words(name ?? '', 9, ink.primary, { bold: true, width: '*' }),
        words(role ?? '', 8, ink.muted, { alignment: 'right', width: 'auto' }),
      ],
      columnGap: 8,
    },
    words(joined([phone, email], '  ·  '), 8, ink.secondary),
  ],
})

/**
 * Accepts unknown values: anything but an array counts as no periods, and an entry that is null
 * reaches the formatter as two undefined dates instead of throwing.
 */
const periodsText = (periods: unknown, locale: string, separator: string) =>
  joined(
    (Array.isArray(periods) ? periods : []).map((period) =>
      formatDateRangeCompact(period?.start, period?.end, locale),
    ),
    separator,
  )

function buildBriefingHeader({ t, locale, data: { project, logo }, color }: BriefingContext): Content[] {
  const periods = periodsText(project.shootSchedule?.shootingPeriods, locale, '  +  ')
  const company = project.projectRequirements?.productionCompany?.name
  // The set prints a name once when the client is also the production company: client A, company A
  // and location B give two facts, not three. Only identical spellings are merged.
  const facts = joined([...new Set([project.client, company, project.location])], '   ·   ')
  const title = [
    eyebrow(t('briefing.title', 'Briefing'), locale, { color }),
    words(project.name || t('project.untitled', 'Untitled project'), 24, color, { bold: true }),
  ]
  // Periods and facts that come out as empty text are falsy and are removed by the filter at the
  // end, so they leave no blank line. The title and the coloured rule are there in any case.
  return [
    logo
      ? {
          columns: [
            { width: '*', stack: title },
            { width: 'auto', image: logo, fit: [160, 44] },
          ],
          columnGap: 16,
        }
      : { stack: title },
    periods && words(periods, 11, ink.secondary, { bold: true, margin: [0, 1, 0, 0] }),
    facts && words(facts, 9, ink.muted, { margin: [0, 4, 0, 0] }),
    {
      canvas: [{ type: 'line', x1: 0, y1: 0, x2: pageWidth, y2: 0, lineWidth: 0.6, lineColor: color }],
      margin: [0, 8, 0, 14],
    } as Content,
  ].filter(Boolean) as Content[]
}

function buildProductionCard({ t, data: { project, people }, color }: BriefingContext): Card | null {
  const facts = renderKeyValueList(
    [
      {
        label: t('briefing.production.company', 'Company'),
        value: project.projectRequirements?.productionCompany?.name,
      },
      { label: t('briefing.production.client', 'Client'), value: project.client },
    ],
    t,
    70,
  )
  // One of the two is enough: a project without company and client still gets the card for its
  // people.
  if (!facts && !people.length) return null
  // When only people are known, the body begins with an empty entry, which buildSectionCard has to
  // accept.
  return buildSectionCard({
    title: t('briefing.production.title', 'Production'),
    color,
    body: [facts, ...withDividers(people.map(personRow), half)],
  })
}

function buildShootCard({ t, locale, data, color }: BriefingContext): Card | null {
  const { shootSchedule } = data.project
  const facts = renderKeyValueList(
    [
      {
        label: t('briefing.shoot.prep', 'Prep'),
        value: periodsText(shootSchedule?.prepPeriods, locale, ', '),
      },
      {
        label: t('briefing.shoot.shoot', 'Shoot'),
        value: periodsText(shootSchedule?.shootingPeriods, locale, ', '),
      },
      {
        label: t('briefing.shoot.return', 'Return'),
        value: periodsText(shootSchedule?.returnDays, locale, ', '),
      },
    ],
    t,
    50,
  )
  // Letter and colour are those of the package's own page, so a reader can find it from here. The
  // fixed width of the badge column keeps the names aligned below each other.
  const cameras = data.packages.map(
    ({ pkg, letter, color }): Content => ({
      columns: [
        { width: 14, stack: [letterBadge(letter, color, 12)] },
        words(pkg.camera || t('briefing.package.untitledPackage', 'Untitled package'), 9, ink.primary, {
          bold: true,
          width: '*',
        }),
        words(pkg.label ?? '', 8, ink.muted, { alignment: 'right', width: 'auto' }),
      ],
      columnGap: 6,
    }),
  )
  // Packages alone justify the card, even when no dates have been set.
  if (!facts && !cameras.length) return null
  // With no days the accent is left out altogether. A single day has a text of its own, because
  // the counted text is worded for the plural.
  const days = data.shootingDays
  return buildSectionCard({
    title: t('briefing.shoot.title', 'Shoot'),
    accent: days
      ? days === 1
        ? t('briefing.one.day', '1 day')
        : t('briefing.shoot.days', '{count} days', { count: days })
      : undefined,
    color,
    body: [facts, ...withDividers(cameras, half)],
  })
}

function buildCrewCard({ t, data: { project }, color }: BriefingContext): Card | null {
  const crew = project.crew ?? []
  // Without this check an empty crew would get a card that announces 0 contacts.
  if (!crew.length) return null
  return buildSectionCard({
    title: t('briefing.crew.title', 'Crew'),
    accent:
      crew.length === 1
        ? t('briefing.one.contact', '1 contact')
        : t('briefing.crew.contactCount', '{count} contacts', { count: crew.length }),
    color,
    body: withDividers(crew.map(personRow), half),
  })
}

function buildDeliverySpecsCard({ t, data: { project }, color }: BriefingContext): Card | null {
  // Without requirements each value below is undefined, and whether there is a card depends solely
  // on what renderKeyValueList makes of them.
  const specs = project.projectRequirements?.cameraSpecs
  const list = renderKeyValueList(
    [
      {
        label: t('briefing.deliverySpecs.deliveryResolution', 'Delivery resolution'),
        value: specs?.deliveryResolution,
      },
      { label: t('briefing.deliverySpecs.aspectRatio', 'Aspect ratio'), value: specs?.aspectRatio },
      { label: t('briefing.deliverySpecs.codec', 'Codec (delivery)'), value: specs?.codec },
      { label: t('briefing.deliverySpecs.baseFrameRate', 'Base frame rate'), value: specs?.baseFrameRate },
      { label: t('briefing.deliverySpecs.colorSpace', 'Colour space'), value: specs?.colorSpace },
    ],
    t,
    100,
  )
  return list
    ? buildSectionCard({
        title: t('briefing.deliverySpecs.title', 'Delivery specifications'),
        color,
        body: [list],
      })
    : null
}

function formatLensSpecs(
  { t, locale }: BriefingContext,
  { frontMm, closeFocusM, lengthMm, weightG }: LensFacts,
): string {
  // An unknown value passes through as undefined and is filtered out at the end, so that no label
  // stands without its number. Zero is dropped in the same way.
  const fact = (label: string, value: number | undefined, unit: string) =>
    value && `${label} ${formatQuantity(value, locale)} ${unit}`
  // Threads and sensors are in millimetres everywhere, how near and how long a lens is isn't.
  const length = (label: string, value: number | undefined, unit: 'm' | 'mm') =>
    getUserUnits() === 'metric'
      ? fact(label, value, unit)
      : value && `${label} ${measureText(value * millimetres[unit], 'imperial', { locale })}`
  // Close focus comes in metres and length in millimetres, hence the different units passed here.
  // For users of other units both are brought to millimetres before measureText converts them.
  return joined(
    [
      fact(t('briefing.lensPackage.frontDiameter', 'Front Ø'), frontMm, 'mm'),
      length(t('briefing.lensPackage.closeFocus', 'Close focus'), closeFocusM, 'm'),
      length(t('briefing.lensPackage.length', 'Length'), lengthMm, 'mm'),
      weightG && `${t('briefing.lensPackage.weight', 'Weight')} ${formatWeight(weightG, locale)}`,
    ].filter(Boolean),
    '  ·  ',
  )
}

function buildLensRow(context: BriefingContext, lens: BriefingLens): Content {
  const { t, locale } = context
  // Each badge is 14 wide with a gap of 2, and 18 are reserved for each camera: three cameras need
  // 46 and get 54. Without cameras a column of no width takes the place, so the row keeps its four
  // columns.
  const badges: Column = lens.cameras.length
    ? {
        columns: lens.cameras.map(({ letter, color }) => ({
          width: 14,
          stack: [letterBadge(letter, color, 14)],
        })),
        columnGap: 2,
        width: 18 * lens.cameras.length,
      }
    : { text: '', width: 0 }
  const main: Content = {
    columns: [
      words(lens.focalLength || '—', 9, ink.primary, { bold: true, width: 60 }),
      words(lens.name ?? '', 9, ink.primary, { width: '*' }),
      words(joined([lens.tStop, lens.mount], ' · '), 8, ink.secondary, { alignment: 'right', width: 'auto' }),
      badges,
    ],
    columnGap: 8,
    margin: [0, 1, 0, 1],
  }
  const specs = formatLensSpecs(context, lens.facts)
  const period = periodsText(lens.datePeriods, locale, ', ')
  // The left margin of 68 is the focal length column of 60 plus the column gap of 8, so these
  // lines begin exactly under the lens name. Change the three numbers together.
  const extra = [
    specs && words(specs, 8, ink.secondary, { margin: [68, 0, 0, 0] }),
    period &&
      words(`${t('briefing.lensPackage.onSet', 'On set')}: ${period}`, 8, ink.muted, {
        italics: true,
        margin: [68, 0, 0, 0],
      }),
  ].filter(Boolean) as Content[]
  // A stack is needed only when there is something to put below the row.
  return extra.length ? { stack: [main, ...extra] } : main
}

function buildLensPackageCard(context: BriefingContext): Card | null {
  const { t, locale, data, color } = context
  // The empty object stands in for missing lens requirements, so both names are simply undefined.
  const { manufacturer, series } = data.project.projectRequirements?.lenses ?? {}
  const maker = joined([manufacturer, series], '  ·  ')
  const { lenses } = data
  // A manufacturer or series is enough for the card, even before any lens has been selected.
  if (!maker && !lenses.length) return null
  // The lines for the maker and the heading can be falsy, which is why the body is typed to allow
  // false.
  return buildSectionCard({
    title: t('briefing.lensPackage.title', 'Lens package'),
    accent:
      lenses.length === 1
        ? t('briefing.one.lens', '1 lens')
        : t('briefing.lensPackage.lensCount', '{count} lenses', { count: lenses.length }),
    color,
    span: 2,
    body: [
      maker && words(maker, 9, ink.secondary, { margin: [0, 0, 0, 4] }),
      lenses.length > 0 &&
        eyebrow(t('briefing.lensPackage.selected', 'Selected'), locale, { margin: [0, 0, 0, 2] }),
      ...withDividers(
        lenses.map((lens) => buildLensRow(context, lens)),
        whole,
        1,
      ),
    ] as (Content | false)[],
  })
}

/** Page one: whose shoot it is, when, with whom, and what is delivered. */
export function buildCoverSection(context: BriefingContext): Content[] {
  // Nulls are removed before the layout, so a card whose neighbour is missing is passed to
  // layoutCards alone.
  const rows = [
    [buildProductionCard(context), buildShootCard(context)],
    [buildCrewCard(context), buildDeliverySpecsCard(context)],
  ].flatMap((pair) =>
    layoutCards(
      pair.filter((card) => card !== null),
      pageWidth,
    ),
  )
  const lenses = buildLensPackageCard(context)
  // The lens card has a row to itself, so its block is used directly, without layoutCards.
  return [
    ...buildBriefingHeader(context),
    ...rows,
    ...(lenses ? [lenses.block, { text: '', margin: [0, 0, 0, cardGap] } as Content] : []),
  ].filter(hasContent)
}
