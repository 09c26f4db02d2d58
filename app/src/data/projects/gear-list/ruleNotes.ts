import type { Translate } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import type { GearItem } from '@/types'

/** The notes of gear that rules compute. Screens look them up in "autoGear.notes"; of two that match the first counts. */
const templates = {
  plate: '{battery} battery plate for {monitor}',
  hood: 'Sun hood for {monitor}',
  receiver: 'Matching RX for {role}',
  power: 'Power for {device}',
  video: 'Video for {device}',
  media: 'For {media}',
  other: 'for {purpose}',
  sdiCable: 'SDI monitor + spare ({monitor})',
  hdmiCable: 'HDMI monitor + spare ({monitor})',
  onboardMonitor: 'Onboard monitor',
  lensControl: 'Lens control + spare',
  charger: '{mount} charger',
  iosTransmitter: 'IOS Video Tx',
  iosCable: 'IOS Video cable',
  iosPower: 'IOS Video power',
  monitorSupport: '{role} Monitor support',
  monitorPower: '{role} Monitor Power',
  monitor: '{role} Monitor',
  receiverPower: '{role} RX Power',
  videoIn: '{role} Video In',
  director: 'Director',
  gaffer: 'Gaffer',
  client: 'Client',
  focus: 'Focus',
} as const

const patterns = Object.entries(templates).map(([key, template]) => ({
  key,
  template,
  pattern: new RegExp(`^${template.replace(/[()+]/g, '\\$&').replace(/\{(\w+)\}/g, '(?<$1>.+)')}$`),
}))

interface ReadNote {
  key: string
  template: string
  /** The values by placeholder, in the user's language. */
  values: [string, string][]
}

function readNote(t: Translate, note: string): ReadNote {
  for (const { key, template, pattern } of patterns) {
    const match = pattern.exec(note)
    if (!match) continue
    const values = Object.entries(match.groups ?? {})
    return {
      key,
      template,
      values: values.map(([name, value]) => [name, describeNotes(t, [value])]),
    }
  }
  return { key: '', template: note, values: [] }
}

/**
 * Why gear is there, in the user's language: "Power for SmallHD Cine 7, Teradek Bolt". What several notes have in
 * common is said once.
 */
export function describeNotes(t: Translate, notes: readonly string[]): string {
  const read = new Map<string, ReadNote>()
  for (const note of new Set(notes)) {
    const next = readNote(t, note)
    const last = next.values.at(-1)
    const group = JSON.stringify([next.key || note, ...next.values.slice(0, -1)])
    const known = read.get(group)?.values.at(-1)
    if (known && last) known[1] += `, ${last[1]}`
    else read.set(group, next)
  }
  const texts = [...read.values()].map(({ key, template, values }) =>
    key ? t(`autoGear.notes.${key}`, template, Object.fromEntries(values)) : template,
  )
  return texts.join(texts.some((text) => text.includes(', ')) ? '; ' : ', ')
}

const inEnglish: Translate = (_, english, variables) => fillPlaceholders(english, variables)

/** Whether the details of a row still are the words in which a rule gave its reasons. */
export function isWordedByRule({ details = '', generatedAs: made }: GearItem): boolean {
  // Older rows don't say how they were worded.
  return !!made && details === (made.wording ?? describeNotes(inEnglish, made.details?.split('\n') ?? []))
}

/** The row without reasons that name devices of other cameras alone, such as "Power for Teradek Bolt". */
export function withoutReasonsOf(
  row: GearItem,
  others: ReadonlySet<string>,
  own: ReadonlySet<string>,
): GearItem {
  const { generatedAs: made, details } = row
  const reasons = made?.details?.split('\n') ?? []
  const left = reasons.filter((reason) => {
    const [, device = ''] = / for (.+)$/.exec(reason) ?? []
    return own.has(device) || !others.has(device)
  })
  if (!made || !left.length || left.length === reasons.length) return row
  const wording = isWordedByRule(row) ? details : made.wording
  return { ...row, generatedAs: { ...made, details: left.join('\n'), wording } }
}

/** The details of a row; reasons that a rule gave are worded anew, since the list may have been made in another language. */
export const detailsOf = (t: Translate, item: GearItem): string =>
  item.addedByRuleId && item.generatedAs?.details && isWordedByRule(item)
    ? describeNotes(t, item.generatedAs.details.split('\n'))
    : (item.details ?? '')
