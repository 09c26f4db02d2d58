/*
 * Builds the logistics part of a briefing as pdfmake content, from customs and weight to
 * transport, pickups, gear, crew and notes. The card builders share one signature and answer null
 * when they have nothing to show. buildLogisticsPage runs them in a fixed order and drops the
 * nulls, and with no card left it gives no page at all. Project data may be incomplete, so the
 * builders check lists and texts before they lay out rows.
 */
import type { Content } from 'pdfmake/interfaces'
import { categoryDisplayName, choiceText, type ListWeights } from '@/data/projects'
import type { Translate } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'
import { formatWeight } from '@/shared/utils/formatWeight'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { isRecord } from '@/shared/utils/plain'
import { formatQuantity } from '@/shared/utils/quantity'
import type { ProjectCart, ProjectVehicle, TemporaryCrewMember, TransportLeg } from '@/types'
import { buildSectionCard, type Card, cardGap } from './briefingCards'
import type { BriefingContext, BriefingData } from './briefingData'
import {
  bookedText,
  byStart,
  eyebrow,
  hasContent,
  ink,
  joined,
  renderKeyValueList,
  withDividers,
  words,
} from './briefingHelpers'

/**
 * Null leaves the card out altogether, so a builder has to check for content before it calls
 * buildSectionCard.
 */
type BuildCard = (context: BriefingContext) => Card | null

const whole = 480
/**
 * Width in points of both the track and its column, so a full bar ends where the track does.
 */
const barWidth = 260

/**
 * Takes kilograms, while formatWeight is given grams: 12.5 goes in as 12500.
 */
const weightText = (kg: number, locale: string) => formatWeight(kg * 1000, locale)

/** Two or three facts on a line: the first bold, the last at the right. */
const line = (...columns: Content[]): Content => ({ columns, columnGap: 8, margin: [0, 1, 0, 1] })

/**
 * The weight on this card is asked for in metric units explicitly, whereas weightText leaves the
 * units to formatWeight and the locale.
 */
const buildCarnetCard: BuildCard = ({ t, locale, data: { customs }, color }) => {
  if (!customs) return null
  // Turns region codes into names in the reader's language, "CH" into "Switzerland" for English. A
  // code that is not well formed makes `of` throw a RangeError.
  const names = new Intl.DisplayNames(locale, { type: 'region' })
  const list = renderKeyValueList(
    [
      {
        label: t('briefing.carnet.countries', 'Destinations'),
        value: customs.countries.map((code) => names.of(code)),
      },
      { label: t('briefing.carnet.number', 'Carnet number'), value: customs.number },
      { label: t('briefing.carnet.units', 'Units'), value: customs.units },
      {
        label: t('briefing.carnet.value', 'Declared value'),
        value: formatCurrency(customs.value, customs.currency, { locale }),
      },
      {
        label: t('briefing.carnet.weight', 'Weight'),
        value: formatWeight(customs.weightKg * 1000, locale, 'metric'),
      },
    ],
    t,
  )
  return buildSectionCard({ title: t('briefing.carnet.title', 'ATA carnet'), color, span: 2, body: [list] })
}

export function buildWeightBarRow(
  { name, weightKg }: { name: string; weightKg: number },
  maxWeightKg: number,
  color: string,
  locale: string,
): Content {
  // The heaviest row fills the track: against a maximum of 40 kg, 10 kg gives 260 × 10 / 40 = 65
  // points. The floor of 2 keeps a very light category visible. The maximum is the divisor and has
  // to be above zero.
  const length = Math.max(2, (barWidth * weightKg) / maxWeightKg)
  // Both rectangles start at the same corner, so the track must be drawn before the coloured bar.
  return {
    columns: [
      words(name, 9, ink.muted, { width: 100 }),
      {
        width: barWidth,
        canvas: [
          { type: 'rect', x: 0, y: 4, w: barWidth, h: 5, color: ink.track },
          { type: 'rect', x: 0, y: 4, w: length, h: 5, color },
        ],
      },
      words(weightText(weightKg, locale), 9, ink.primary, { bold: true, alignment: 'right', width: 'auto' }),
    ],
    columnGap: 8,
    margin: [0, 1, 0, 2],
  }
}

const buildWeightCard: BuildCard = ({ t, locale, data: { weights }, color }) => {
  const { total, perCategory, unweighed, payloadKg } = weights
  // Without a total there is no card, even if items without a weight were counted.
  if (!total) return null
  // Takes the first category for the heaviest, so the list must arrive sorted with the greatest
  // weight first; otherwise a later bar would run past its track.
  const heaviest = perCategory[0]?.weightKg ?? total
  // Despite its name this is the whole payload, not what is left of it. An empty text makes the
  // accent show the total alone.
  const spare = payloadKg === undefined ? '' : weightText(payloadKg, locale)
  // Bars are limited to the first eight categories, while the accent shows the total as `weights`
  // gives it.
  return buildSectionCard({
    title: t('briefing.weight.title', 'Weight'),
    accent: spare
      ? t('briefing.weight.ofPayload', '{weight} of {payload}', {
          weight: weightText(total, locale),
          payload: spare,
        })
      : weightText(total, locale),
    color,
    span: 2,
    body: [
      ...perCategory
        .slice(0, 8)
        .map(({ name, weightKg }) =>
          buildWeightBarRow({ name: categoryDisplayName(t, name), weightKg }, heaviest, color, locale),
        ),
      unweighed > 0 &&
        words(
          unweighed === 1
            ? t('briefing.one.unweighed', '1 item has no weight yet.')
            : t('briefing.weight.missing', '{count} items have no weight yet.', { count: unweighed }),
          8,
          ink.muted,
        ),
    ],
  })
}

function buildTransportLegRow({ mode, route, date, details }: TransportLeg, locale: string): Content {
  // The details get a line of their own below, and only when there are any, so a plain leg stays
  // one line high.
  return {
    stack: [
      line(
        words(mode ?? '', 9, ink.primary, { bold: true, width: 100 }),
        words(route ?? '', 9, ink.primary, { width: '*' }),
        words(formatPdfDate(date, locale), 8, ink.muted, { alignment: 'right', width: 'auto' }),
      ),
      ...(hasContent(details) ? [words(details, 8, ink.secondary, { margin: [0, 0, 0, 3] })] : []),
    ],
  }
}

function buildVehicleRow({ type, plate, driver, purpose, capacity }: ProjectVehicle): Content {
  // Purpose and capacity share the second line, which is left out when both are missing.
  const more = joined([purpose, capacity], '  ·  ')
  return {
    stack: [
      line(
        words(type ?? '', 9, ink.primary, { bold: true, width: '*' }),
        words(plate ?? '', 8, ink.muted, { alignment: 'right', width: 80 }),
        words(driver ?? '', 8, ink.muted, { alignment: 'right', width: 100 }),
      ),
      ...(more ? [words(more, 8, ink.secondary, { margin: [0, 0, 0, 3] })] : []),
    ],
  }
}

/**
 * Anything but an array counts as an empty list, and entries that are not records are dropped. T
 * is only asserted: the fields are not checked, so the rows still have to cope with missing ones.
 */
const records = <T>(value: unknown): T[] => (Array.isArray(value) ? (value.filter(isRecord) as T[]) : [])

const buildTransportationCard: BuildCard = ({ t, locale, data: { project }, color }) => {
  const legs = records<TransportLeg>(project.transportation)
  const vehicles = records<ProjectVehicle>(project.projectRequirements?.vehicles)
  if (!legs.length && !vehicles.length) return null
  // An empty list contributes 0 to the accent, which filter(Boolean) removes: two legs and one
  // vehicle read "2 legs · 1 vehicle", two legs alone "2 legs". One of a kind has its own
  // translation key, as the counted text is in the plural.
  return buildSectionCard({
    title: t('briefing.transportation.title', 'Transportation'),
    accent: joined(
      [
        legs.length &&
          (legs.length === 1
            ? t('briefing.one.leg', '1 leg')
            : t('briefing.transportation.legCount', '{count} legs', { count: legs.length })),
        vehicles.length &&
          (vehicles.length === 1
            ? t('briefing.one.vehicle', '1 vehicle')
            : t('briefing.transportation.vehicleCount', '{count} vehicles', { count: vehicles.length })),
      ].filter(Boolean),
      ' · ',
    ),
    color,
    span: 2,
    body: [
      ...legs.map((leg) =>
        buildTransportLegRow({ ...leg, mode: leg.mode && choiceText(t, leg.mode) }, locale),
      ),
      vehicles.length > 0 &&
        eyebrow(t('briefing.transportation.groundVehicles', 'Ground vehicles'), locale, {
          margin: [0, legs.length ? 6 : 0, 0, 3],
        }),
      ...vehicles.map(buildVehicleRow),
    ],
  })
}

/** Who hands something over, by the key of their appointment. */
export function resolvePickupProviderName(
  key: unknown,
  {
    rentalHouses,
    project,
    t,
  }: Pick<BriefingData, 'rentalHouses'> & { project: BriefingData['project']; t: Translate },
): string {
  // The reserved keys are tested before any lookup, because whatever passes them all is taken for
  // the id of a rental house. Blank keys and those that are not strings count as unassigned.
  if (typeof key !== 'string' || !key.trim() || key === '__unassigned__')
    return t('briefing.pickupAppointments.unassigned', 'Unassigned')
  if (key === '__rental_unknown__')
    return t('briefing.pickupAppointments.rentalUnspecified', 'Rental (unspecified)')
  // The rest of the key is ignored, so every owner's gear reads the same.
  if (key.startsWith('__owned_')) return t('briefing.pickupAppointments.ownedGear', 'Owned gear')
  if (key === '__other__') return t('briefing.pickupAppointments.other', 'Other')
  if (key.startsWith('__crew_')) {
    // Cuts off the prefix and the two closing characters: "__crew_ab12__" leaves "ab12".
    const id = key.slice('__crew_'.length, -2)
    // `||` lets a blank name fall through to the general wording just like a member who is no
    // longer in the crew.
    return (
      project.crew?.find((member) => member.id === id)?.name?.trim() ||
      t('briefing.pickupAppointments.crewProvided', 'Crew-provided')
    )
  }
  // A house that cannot be found, or has a blank name, still gets a readable heading.
  return (
    rentalHouses.find((house) => house.id === key)?.name?.trim() ||
    t('briefing.pickupAppointments.rentalHouse', 'Rental house')
  )
}

const buildPickupCard: BuildCard = ({ t, locale, data: { project, rentalHouses }, color }) => {
  // Plain "en" would format dates the American way; "en-GB" puts the day before the month.
  const format = new Intl.DateTimeFormat(locale === 'en' ? 'en-GB' : locale, {
    dateStyle: 'medium',
    timeStyle: 'short',
  })
  const timeOf = (value: string | undefined) => {
    // A missing value becomes '' and so an invalid date, just like unreadable text. Both have to
    // be caught below, since `format` throws a RangeError on them.
    const time = new Date(value ?? '')
    return Number.isNaN(time.getTime()) ? '' : format.format(time)
  }
  const entries = Object.entries(project.providerPickupAppointments ?? {}).flatMap(
    ([key, appointment]): Content[] => {
      // Flattening drops a time that is empty together with its label, so an appointment with only
      // a pickup shows just that.
      const times = [
        [t('briefing.pickupAppointments.pickup', 'Pickup'), timeOf(appointment?.pickupAt)],
        [t('briefing.pickupAppointments.return', 'Return'), timeOf(appointment?.returnAt)],
      ].flatMap(([label, time]) => (time ? `${label}: ${time}` : []))
      const more = joined([appointment?.locationOverride, appointment?.notes], '  ·  ')
      // An appointment without times, place or notes gets no row, and if all are like that there
      // is no card.
      if (!times.length && !more) return []
      return [
        {
          stack: [
            line(
              words(resolvePickupProviderName(key, { rentalHouses, project, t }), 9, ink.primary, {
                bold: true,
                width: '*',
              }),
              words(times.join('  ·  '), 8, ink.secondary, { alignment: 'right', width: 'auto' }),
            ),
            ...(more ? [words(more, 8, ink.secondary)] : []),
          ],
        },
      ]
    },
  )
  return entries.length
    ? buildSectionCard({
        title: t('briefing.pickupAppointments.title', 'Pickup appointments'),
        color,
        span: 2,
        body: withDividers(entries, whole),
      })
    : null
}

const buildCartBlock = ({ name, deviceName, assignedTo, contents }: ProjectCart): Content => {
  // Blank entries go before the length is tested, so a cart holding nothing else shows no bullet
  // list.
  const list = (contents ?? []).filter(hasContent)
  return {
    stack: [
      line(
        words(name || deviceName || '', 9, ink.primary, { bold: true, width: '*' }),
        words(assignedTo ?? '', 8, ink.muted, { alignment: 'right', width: 'auto' }),
      ),
      ...(list.length
        ? [{ ul: list.map((entry) => words(entry, 8.5, ink.secondary)), fontSize: 8.5 } as Content]
        : []),
    ],
  }
}

const buildCartsCard: BuildCard = ({ t, data: { project }, color }) => {
  const carts = records<ProjectCart>(project.cartsAccessories)
  if (!carts.length) return null
  // Two carts to a row. Five carts make three rows, and the last one asks for index 5, which is
  // undefined and becomes an empty column, so the fifth cart keeps to its half of the width.
  const body = Array.from(
    { length: Math.ceil(carts.length / 2) },
    (_, row): Content => ({
      columns: [carts[row * 2], carts[row * 2 + 1]].map((cart) => ({
        width: '*',
        stack: [cart ? buildCartBlock(cart) : ''],
      })),
      columnGap: cardGap,
      margin: [0, 0, 0, 6],
    }),
  )
  return buildSectionCard({
    title: t('briefing.carts.title', 'Carts & accessories'),
    accent:
      carts.length === 1
        ? t('briefing.one.cart', '1 cart')
        : t('briefing.carts.cartCount', '{count} carts', { count: carts.length }),
    color,
    span: 2,
    body,
  })
}

const buildTemporaryGearCard: BuildCard = ({ t, locale, data: { temporaryGear }, color }) => {
  // A total of zero shows nothing. When some items have no weight the sum is only a lower bound
  // and is worded as "at least".
  const weightOf = ({ totalWeight, weightCovered }: ListWeights) => {
    if (!totalWeight) return ''
    const weight = weightText(totalWeight, locale)
    return weightCovered ? weight : t('briefing.temporaryGear.atLeast', 'at least {weight}', { weight })
  }
  // `booked` gathers the fields not taken out here and goes to bookedText for the booking line.
  const blocks = byStart(temporaryGear).flatMap(({ name, notes, items, weights, ...booked }): Content[] => {
    // Items run on in one paragraph, as in "2× Tripod, 1× Monitor".
    const list = items
      .map(({ name: item, quantity }) => `${formatQuantity(quantity, locale)}× ${item}`)
      .join(', ')
    // Notes alone are enough for a block; a category with neither items nor notes is skipped.
    if (!list && !hasContent(notes)) return []
    return [
      {
        stack: [
          line(
            words(categoryDisplayName(t, name), 9, ink.primary, { bold: true, width: '*' }),
            words(joined([bookedText(booked, locale), weightOf(weights)], '  ·  '), 8, ink.muted, {
              alignment: 'right',
              width: 'auto',
            }),
          ),
          words(list, 8.5, ink.secondary),
          ...(hasContent(notes) ? [words(notes, 8, ink.muted, { italics: true })] : []),
        ],
      },
    ]
  })
  // Counts the blocks that are shown, so skipped categories are not in the accent.
  return blocks.length
    ? buildSectionCard({
        title: t('briefing.temporaryGear.title', 'Temporary gear'),
        accent:
          blocks.length === 1
            ? t('briefing.one.category', '1 category')
            : t('briefing.temporaryGear.categoryCount', '{count} categories', { count: blocks.length }),
        color,
        span: 2,
        body: withDividers(blocks, whole, 4),
      })
    : null
}

export function buildTemporaryCrewEntry(member: TemporaryCrewMember, locale: string): Content | null {
  // The rate appears only when Number() makes it greater than zero: 450 gives "450 / day", while
  // 0, a blank or text that is no number leaves it out.
  const { name, role, phone, email, dayRate } = member
  // Dates or a rate by themselves do not make an entry; somebody has to be named, given a role or
  // be reachable.
  if (![name, role, phone, email].some(hasContent)) return null
  const reach = joined([phone, email], '  ·  ')
  // " / day" is the same in every language.
  const booking = joined(
    [bookedText(member, locale), Number(dayRate) > 0 && `${dayRate} / day`].filter(Boolean),
    '  ·  ',
  )
  return {
    stack: [
      {
        columns: [
          words(name ?? '', 9.5, ink.primary, { bold: true, width: '*' }),
          words(role ?? '', 8, ink.muted, { alignment: 'right', width: 'auto' }),
        ],
        columnGap: 8,
      },
      ...(booking ? [words(booking, 8, ink.muted, { italics: true, margin: [0, 0, 0, 1] })] : []),
      ...(reach ? [words(reach, 8, ink.secondary)] : []),
    ],
  }
}

const buildTemporaryCrewCard: BuildCard = ({ t, locale, data: { project }, color }) => {
  // Sorted before the entries are built, since the finished content no longer carries its dates. A
  // null entry becomes an empty list and vanishes in the flattening.
  const entries = byStart(project.temporaryCrew ?? []).flatMap(
    (member) => buildTemporaryCrewEntry(member, locale) ?? [],
  )
  return entries.length
    ? buildSectionCard({
        title: t('briefing.temporaryCrew.title', 'Temporary crew'),
        accent:
          entries.length === 1
            ? t('briefing.one.contact', '1 contact')
            : t('briefing.temporaryCrew.contactCount', '{count} contacts', { count: entries.length }),
        color,
        span: 2,
        body: withDividers(entries, whole, 4),
      })
    : null
}

const buildNotesCard: BuildCard = ({ t, data: { project }, color }) =>
  hasContent(project.notes)
    ? buildSectionCard({
        title: t('briefing.notes.title', 'Notes'),
        color,
        span: 2,
        body: [words(project.notes, 9, ink.secondary, { lineHeight: 1.2 })],
      })
    : null

/**
 * The order here is the order on the page. The array is filled while the module loads, so it must
 * stand below the builders, which are constants and cannot be read earlier.
 */
const cards = [
  buildCarnetCard,
  buildWeightCard,
  buildTransportationCard,
  buildPickupCard,
  buildCartsCard,
  buildTemporaryGearCard,
  buildTemporaryCrewCard,
  buildNotesCard,
]

/** How gear and people get there; nothing when nobody has planned it. */
export function buildLogisticsPage(context: BriefingContext): Content[] {
  const { t, locale, data, color } = context
  const found = cards.flatMap((build) => build(context) ?? [])
  // Returning here keeps the heading, and the page break it carries, from producing a page without
  // cards.
  if (!found.length) return []
  // The heading starts the new page. The first card follows it directly, as the heading has its
  // own margin below; each later one is wrapped in a stack that adds the gap above it.
  return [
    {
      stack: [
        eyebrow(t('briefing.logistics.eyebrow', 'Logistics'), locale),
        words(data.project.name ?? '', 18, color, { bold: true, margin: [0, 1, 0, 6] }),
      ],
      pageBreak: 'before',
      margin: [0, 0, 0, 8],
    },
    ...found.flatMap(({ block }, index): Content[] =>
      index ? [{ stack: [block], margin: [0, cardGap, 0, 0] }] : [block],
    ),
  ]
}
