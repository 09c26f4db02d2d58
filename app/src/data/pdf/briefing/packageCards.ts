/*
 * Builds the cards that describe one camera package in the briefing PDF. Each builder takes the
 * same context and returns a card, or null when the package has nothing for it. Simple label and
 * value cards go through factsCard, while the others lay out their own rows and call
 * buildPackageCard themselves. No state is shared between builders. They are reached through
 * packageCards, whose order is the order of the cards; the module also formats monitor settings as
 * text and sets the size of the diagram.
 */
import type { Content } from 'pdfmake/interfaces'
import { BUTTON_FUNCTIONS, choiceText, FALSE_COLOR_TYPES } from '@/data/projects'
import type { Translate } from '@/i18n'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CameraPackage, Monitoring, MonitorSurfaceSettings } from '@/types'
import { buildPackageCard, type Card, packageWidth } from './briefingCards'
import type { BriefingPackage } from './briefingData'
import { eyebrow, hasContent, ink, joined, renderKeyValueList, words } from './briefingHelpers'
import { rosterCategories } from './rosterCategories'

interface CardContext extends BriefingPackage {
  t: Translate
  locale: string
}

/**
 * Null means no card at all, so a builder has to check for content before it asks for a frame and
 * a title.
 */
type BuildCard = (context: CardContext) => Card | null

/**
 * The value is unknown because rows are passed with whatever the project holds, missing fields
 * included.
 */
interface Row {
  label: string
  value: unknown
}

/**
 * Callers list every row they know and don't check for content first: when renderKeyValueList
 * gives nothing back, the whole card is dropped.
 */
const factsCard = ({ t, color }: CardContext, title: string, rows: readonly Row[]): Card | null => {
  const list = renderKeyValueList(rows, t, 100)
  return list ? buildPackageCard({ title, color, body: [list] }) : null
}

/** Side by side, so that a camera fits on its page. */
const sideBySide = (left: Content[], right: Content[]): Content => ({
  columns: [
    { width: '*', stack: left },
    { width: '*', stack: right },
  ],
  columnGap: 16,
})

const buildRecordingCard: BuildCard = (context) => {
  const { pkg, t, color } = context
  const { slowMotion } = pkg
  // Frame rates may be stored with or without their unit. 25 becomes "25 fps", while "25 fps"
  // first becomes "25 fps fps" and is then cut back to "25 fps". An empty value stays empty, so
  // that no lone unit is printed.
  const frames = (fps: unknown) => (hasContent(fps) ? `${fps} fps`.replace('fps fps', 'fps') : '')
  // Empty rows are removed here, before the split into two columns, because the middle is counted
  // from the rows that remain. Slow motion is one row, and it stays empty unless it is enabled,
  // even if its settings are still stored.
  const rows = [
    { label: t('briefing.recording.sensorMode', 'Sensor mode'), value: pkg.sensorMode },
    { label: t('briefing.recording.resolution', 'Resolution'), value: pkg.recordingResolution },
    { label: t('briefing.recording.aspectRatio', 'Aspect ratio'), value: pkg.aspectRatio },
    { label: t('briefing.recording.codec', 'Codec'), value: pkg.codec },
    {
      label: t('briefing.recording.frameRate', 'Frame rate'),
      value: frames(pkg.recordingFrameRate ?? pkg.baseFrameRate),
    },
    { label: t('briefing.recording.color', 'Color'), value: joined([pkg.gamma, pkg.colorSpace], ', ') },
    {
      label: t('briefing.recording.slowMotion', 'Slow motion'),
      value: slowMotion?.enabled
        ? joined(
            [
              frames(slowMotion.recordingFrameRate),
              slowMotion.sensorMode,
              slowMotion.recordingResolution,
              slowMotion.aspectRatio?.join(', '),
            ],
            ', ',
          )
        : '',
    },
  ].filter(({ value }) => hasContent(value))
  // Rounding up gives the odd row to the left: five rows split into three and two. A single row
  // leaves the right half empty, and an empty string then stands in for the missing list so that
  // the column still has valid content.
  const middle = Math.ceil(rows.length / 2)
  const halves = [rows.slice(0, middle), rows.slice(middle)].map(
    (half) => renderKeyValueList(half, t, 80) ?? '',
  )
  return rows.length
    ? buildPackageCard({
        title: t('briefing.package.recording', 'Recording'),
        color,
        span: 2,
        body: [sideBySide(halves.slice(0, 1), halves.slice(1))],
      })
    : null
}

const buildDevicesCard: BuildCard = ({ roster, t, locale, color }) => {
  // Going through rosterCategories rather than the roster fixes the order of the groups. An entry
  // is printed only if its category is a key of that table.
  const groups = Object.entries(rosterCategories).flatMap(([category, [key, english]]) => {
    const entries = roster.filter((entry) => entry.category === category)
    // An empty array vanishes in flatMap, so a category without devices gets no heading.
    if (!entries.length) return []
    // Specs and notes are indented by 78, which is the label column of 70 plus the gap of 8, so
    // they line up under the name. Change these numbers together. At most three specs are printed
    // for a device.
    const content: Content[] = [
      eyebrow(t(key, english), locale, { margin: [0, 3, 0, 2] }),
      ...entries.flatMap(({ label, name, specs, notes, quantity }): Content[] => [
        {
          columns: [
            words(t(...label), 8, ink.muted, { width: 70 }),
            words(quantity ? `${name} ×${quantity}` : name, 9, ink.primary, { bold: true, width: '*' }),
          ],
          columnGap: 8,
          margin: [0, 0.5, 0, 0.5],
        },
        ...(specs.length
          ? [words(specs.slice(0, 3).join('  ·  '), 8, ink.secondary, { margin: [78, 0, 0, 1] })]
          : []),
        ...(notes ? [words(notes, 8, ink.muted, { italics: true, margin: [78, 0, 0, 1] })] : []),
      ]),
    ]
    // The count travels along because the content also holds the heading, specs and notes, so its
    // length doesn't tell the number of devices.
    return { count: entries.length, content }
  })
  // Whole groups, so that each column is about half of it.
  let seen = 0
  const left: Content[] = []
  const right: Content[] = []
  for (const { count, content } of groups) {
    // A group goes left if its middle lies in the first half of the roster. With groups of 3, 4, 2
    // and 1 the half is 5 and the middles are 1.5, 5, 8 and 9.5, so the first two go left and the
    // others right. Middles only grow, so once a group goes right all later ones follow, and the
    // order reads down the left column, then down the right.
    const column = seen + count / 2 <= roster.length / 2 ? left : right
    column.push(...content)
    seen += count
  }
  return groups.length
    ? buildPackageCard({
        title: t('briefing.package.devices', 'Devices'),
        color,
        span: 2,
        body: [sideBySide(left, right)],
      })
    : null
}

/** What was chosen is stored in English. */
const chosen = (t: Translate, value: string | readonly string[] | undefined): string =>
  [value ?? []]
    .flat()
    .filter(hasContent)
    .map((choice) => choiceText(t, choice))
    .join(', ')

const buildRiggingCard: BuildCard = (context) => {
  const { pkg, t } = context
  // Scenarios and handle are picked from choices and are translated by chosen, which takes a
  // single string as well as a list. The viewfinder extension is printed as stored.
  return factsCard(context, t('briefing.package.rigging', 'Rigging'), [
    { label: t('briefing.package.scenarios', 'Scenarios'), value: chosen(t, pkg.rigging?.scenarios) },
    {
      label: t('briefing.package.cameraHandle', 'Camera handle'),
      value: chosen(t, pkg.rigging?.cameraHandle),
    },
    {
      label: t('briefing.package.viewfinderExtension', 'Viewfinder ext.'),
      value: pkg.rigging?.viewfinderExtension,
    },
  ])
}

const buildCameraSupportCard: BuildCard = (context) => {
  const { pkg, t } = context
  const system = pkg.cameraSupportSystem
  // A dash is stored for a part that doesn't apply, and without this filter it would be printed
  // beside the other part. A missing part passes here and is left to joined.
  const vest = [system?.vest, system?.vestSize].filter((part) => part?.trim() !== '—')
  return factsCard(context, t('briefing.package.support', 'Camera support'), [
    { label: t('briefing.package.systemType', 'System'), value: chosen(t, system?.systemType) },
    { label: t('briefing.package.bodyRig', 'Body / sled'), value: system?.bodyRig },
    { label: t('briefing.package.vest', 'Vest'), value: joined(vest, ' · ') },
    { label: t('briefing.package.zAxisArm', 'Z-arm'), value: system?.zAxisArm },
    { label: t('briefing.package.mount', 'Mount'), value: system?.mount },
    { label: t('briefing.package.accessories', 'Accessories'), value: system?.accessories },
  ])
}

const buildTripodCard: BuildCard = (context) => {
  const { pkg, t } = context
  const tripod = pkg.tripodPreferences
  // The head is printed as it was entered; the other three are choices and go through chosen.
  return factsCard(context, t('briefing.package.tripod', 'Tripod config'), [
    { label: t('briefing.package.headBrand', 'Head'), value: tripod?.headBrand },
    { label: t('briefing.package.bowlType', 'Bowl'), value: chosen(t, tripod?.bowlType) },
    { label: t('briefing.package.tripodTypes', 'Tripod types'), value: chosen(t, tripod?.tripodTypes) },
    { label: t('briefing.package.spreader', 'Spreader'), value: chosen(t, tripod?.spreaderPreference) },
  ])
}

const buildStorageMediaCard: BuildCard = ({ pkg, t, color }) => {
  // Entries that aren't records are dropped first, since the destructuring below would throw on
  // null.
  const entries = (pkg.storageMedia ?? []).filter(isRecord) as NonNullable<CameraPackage['storageMedia']>
  if (!entries.length) return null
  // Quantities may be text or missing: 2, "3" and undefined add up to 5. Anything that isn't a
  // number counts as zero, and a sum of zero leaves the accent out. One unit has a text of its
  // own, because the other is worded for several.
  const units = entries.reduce((sum, { quantity }) => sum + (Number(quantity) || 0), 0)
  return buildPackageCard({
    title: t('briefing.package.storage', 'Storage & media'),
    accent:
      units > 0
        ? units === 1
          ? t('briefing.one.unit', '1 unit')
          : t('briefing.package.storageUnits', '{count} units', { count: units })
        : undefined,
    color,
    body: entries.map(({ mediaType, brandCapacity, quantity }) => ({
      columns: [
        words(mediaType ?? '', 9, ink.primary, { bold: true, width: '*' }),
        words(brandCapacity ?? '', 8, ink.secondary, { alignment: 'right', width: 'auto' }),
        words(quantity ? `×${quantity}` : '', 9, ink.primary, { bold: true, alignment: 'right', width: 30 }),
      ],
      columnGap: 6,
      margin: [0, 1, 0, 0],
    })),
  })
}

const buildMatteboxCard: BuildCard = ({ pkg, t, color }) => {
  const { mattebox, filters = [] } = pkg.matteboxFilter ?? {}
  // Either a mattebox or a single filter is enough for the card. Without a mattebox the body
  // starts with false, which buildPackageCard has to accept.
  if (!hasContent(mattebox) && !filters.length) return null
  return buildPackageCard({
    title: t('briefing.package.mattebox', 'Mattebox & filters'),
    color,
    body: [
      hasContent(mattebox) && words(mattebox, 9, ink.primary, { bold: true, margin: [0, 0, 0, 2] }),
      ...filters.map(
        ({ type, grade, size, notes }): Content => ({
          columns: [
            words(type ?? '', 9, ink.primary, { bold: true, width: 70 }),
            words(joined([grade, size], ' · '), 9, ink.secondary, { width: '*' }),
            words(notes ?? '', 8, ink.muted, { alignment: 'right', width: 'auto' }),
          ],
          columnGap: 6,
          margin: [0, 1, 0, 0],
        }),
      ),
    ],
  })
}

/** English in every language, as on the monitors themselves. */
export function formatExposureAid(settings: Partial<MonitorSurfaceSettings> | undefined): string {
  if (settings?.exposureAid === 'falseColor') {
    // A type that is missing or not in the table still prints the aid, only without the brackets.
    const type = ownValue(FALSE_COLOR_TYPES, settings.falseColorType ?? '')
    return type ? `False Color (${type})` : 'False Color'
  }
  if (settings?.exposureAid !== 'zebra') return ''
  const { threshold, range } = settings.zebra ?? {}
  // Number.isFinite doesn't convert, so a threshold stored as text counts as missing. A threshold
  // of 70 with a range of 5 gives "Zebra 70% ± 5%", and with a range of 0 just "Zebra 70%". A
  // threshold of 0 is kept.
  if (!Number.isFinite(threshold)) return 'Zebra'
  return Number.isFinite(range) && range ? `Zebra ${threshold}% ± ${range}%` : `Zebra ${threshold}%`
}

/**
 * The keys serve twice: as the values listed in monitoring.surfaces and as the fields that hold
 * the settings of each surface. Their order is also the order of the rows on the card.
 */
const surfaceNames = {
  viewfinder: 'Viewfinder',
  onboard: 'Onboard',
  builtInMonitor: 'Built-in Monitor',
} as const

export function formatMonitoringSurfaces(
  monitoring: (Partial<Monitoring> & { configuration?: unknown }) | undefined,
) {
  // Surfaces without a name in the table are left out instead of being printed as raw keys.
  const names = Array.isArray(monitoring?.surfaces)
    ? monitoring.surfaces.flatMap((surface) => (ownValue(surfaceNames, surface) as string | undefined) ?? [])
    : []
  const configuration = monitoring?.configuration
  // The configuration is a fallback, used only when no surface could be named, and only if it is
  // text.
  return names.join(' · ') || (typeof configuration === 'string' ? configuration : '')
}

const buildMonitoringCard: BuildCard = (context) => {
  const { pkg, t } = context
  const { monitoring } = pkg
  // Settings are read for each named surface, whether or not it is listed in monitoring.surfaces.
  const surfaces = Object.entries(surfaceNames).map(([surface, name]) => {
    const settings = monitoring?.[surface as keyof typeof surfaceNames]
    return {
      label: name,
      value: joined([formatExposureAid(settings), settings?.frameguides?.join(', ')], ', '),
    }
  })
  return factsCard(context, t('briefing.package.monitoring', 'Monitoring'), [
    { label: t('briefing.package.surfaces', 'Surfaces'), value: formatMonitoringSurfaces(monitoring) },
    ...surfaces,
  ])
}

const buildVideoCard: BuildCard = (context) => {
  const { pkg, t, focusMonitor } = context
  // The transmitter falls back to the one on the package even when its own field is an empty
  // string, which is why || is used there and not ??.
  const video = pkg.videoDistribution
  return factsCard(context, t('briefing.package.video', 'Video and focus'), [
    {
      label: t('briefing.package.transmitter', 'Transmitter'),
      value: video?.transmitter || pkg.wirelessTransmitter,
    },
    { label: t('briefing.package.backup', 'Backup'), value: video?.backup },
    { label: t('briefing.package.receivers', 'Receivers'), value: video?.receivers },
    { label: t('briefing.package.channel', 'Channel'), value: video?.channel },
    { label: t('briefing.package.focusMonitor', 'Focus monitor'), value: focusMonitor },
  ])
}

const buildUserButtonsCard: BuildCard = ({ pkg, t, locale, color }) => {
  const groups = [
    [t('briefing.package.btnCamera', 'Camera'), pkg.userButtons?.camera],
    [t('briefing.package.btnOnboard', 'Onboard monitor'), pkg.userButtons?.onboardMonitor],
    [t('briefing.package.btnViewfinder', 'Viewfinder'), pkg.userButtons?.viewfinder],
  ] as const
  const body = groups.flatMap(([name, buttons]): Content[] => {
    // The number is the position of the button, taken before empty ones are dropped: with the
    // second of three unassigned, the lines read 1 and 3. Renumbering would point people to the
    // wrong button. A function that isn't in the table is printed as stored.
    const lines = (buttons ?? []).flatMap((id, index) =>
      hasContent(id) ? [words(`${index + 1}. ${ownValue(BUTTON_FUNCTIONS, id) ?? id}`, 9, ink.primary)] : [],
    )
    return lines.length ? [eyebrow(name, locale, { margin: [0, 2, 0, 1] }), ...lines] : []
  })
  return body.length
    ? buildPackageCard({ title: t('briefing.package.userButtons', 'User buttons'), color, body })
    : null
}

const buildSpecialSetupsCard: BuildCard = ({ pkg, t, color }) => {
  // The name is what makes a setup printable; notes without a name are left out.
  const setups = (pkg.specialSetups ?? []).filter(({ name }) => hasContent(name))
  if (!setups.length) return null
  return buildPackageCard({
    title: t('briefing.package.specialSetups', 'Special setups'),
    color,
    body: setups.flatMap(({ name, notes }) => [
      words(name, 9, ink.primary, { bold: true }),
      words(notes ?? '', 8, ink.secondary, { italics: true, margin: [0, 0, 0, 2] }),
    ]),
  })
}

const buildTransitionsCard: BuildCard = ({ pkg, t, color }) => {
  // A setup that can't be found and one with a blank name both print as unknown, so that the arrow
  // has text on either side.
  const nameOf = (id: unknown) =>
    pkg.specialSetups?.find((setup) => setup.id === id)?.name?.trim() ||
    t('briefing.package.unknownSetup', 'Unknown setup')
  const body = (pkg.setupTransitions ?? []).filter(isRecord).flatMap((transition, index): Content[] => {
    // Steps are sorted by their order, and a missing order counts as 0: orders 2, none and 1 come
    // out as none, 1, 2. The sort is stable, so equal orders keep their stored sequence.
    const steps = (Array.isArray(transition.steps) ? transition.steps : [])
      .filter((step) => isRecord(step) && hasContent(step.text))
      .toSorted((a, b) => (Number(a.order) || 0) - (Number(b.order) || 0))
    // The heading is printed even when no step is left. Only the first transition has no space
    // above it.
    return [
      words(`${nameOf(transition.fromSetupId)} → ${nameOf(transition.toSetupId)}`, 9, ink.primary, {
        bold: true,
        margin: [0, index ? 2 : 0, 0, 1],
      }),
      ...(steps.length
        ? [
            {
              ol: steps.map(({ text }) => words(text, 8.5, ink.secondary)),
              fontSize: 8.5,
              margin: [4, 0, 0, 0],
            } as Content,
          ]
        : []),
    ]
  })
  return body.length
    ? buildPackageCard({ title: t('briefing.package.transitions', 'Transitions'), color, body })
    : null
}

/**
 * The builders aren't exported, so a new one has to be added here to be used at all, at the place
 * where its card should appear.
 */
export const packageCards: readonly BuildCard[] = [
  buildRecordingCard,
  buildDevicesCard,
  buildRiggingCard,
  buildCameraSupportCard,
  buildTripodCard,
  buildStorageMediaCard,
  buildMatteboxCard,
  buildMonitoringCard,
  buildVideoCard,
  buildUserButtonsCard,
  buildSpecialSetupsCard,
  buildTransitionsCard,
]

/** The size of the diagram, as wide as the page allows: people wire the camera by it. */
export const diagramSize: [number, number] = [packageWidth - 16, 360]
