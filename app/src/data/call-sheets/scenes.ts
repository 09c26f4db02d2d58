import { timeAfter } from '@common/timeAfter'
import { readTime, timeText } from '@common/wallTime'
import { breakdownCategories } from '@/data/preproduction'
import type { SheetScene } from '@/data/records/project-sections/callSheets'
import type { Translate } from '@/i18n'
import type { CallSheetDay, PaperScene } from './callSheetDay'
import type { SceneGroup } from './dayPlan'

const minutesOf = ({ shots = [], span }: SceneGroup): number =>
  span?.worked ??
  shots.reduce((sum, { expected_duration_secs }) => sum + (Number(expected_duration_secs) || 0) / 60, 0)

/** Scenes of the shot list, then those that somebody wrote on the sheet. */
export const paperScenes = (
  groups: readonly SceneGroup[],
  written: readonly SheetScene[] = [],
): PaperScene[] => [
  ...groups.map((group) => ({
    sceneNumber: group.sceneNumber,
    heading: group.heading ?? '',
    shotCount: group.shots?.length ?? 0,
    totalMins: minutesOf(group),
    ...(group.span && { span: group.span }),
    location: group.location ?? '',
    castNames: group.castNames ?? [],
  })),
  ...written.map(({ sceneNumber = '', heading = '', shots = 0, minutes = 0, location = '', cast = '' }) => ({
    sceneNumber,
    heading,
    shotCount: shots,
    totalMins: minutes,
    location,
    castNames: cast ? [cast] : [],
  })),
]

const readCall = (text: string) => readTime(text, { bareHour: true, nextDay: true })

/**
 * When each scene begins and ends, counted from the crew call: where the schedule has planned it, else after the one
 * before. Past midnight the hours go on: "24:30". The schedule may count from another call than that of the sheet.
 * `date` and `timeZone` say whose clocks show it: one night in autumn has an hour more.
 */
export function computeSceneTimes(
  scenes: readonly PaperScene[],
  crewCall: string,
  callOfSchedule = crewCall,
  { date = '', timeZone }: { date?: string; timeZone?: string } = {},
): readonly PaperScene[] {
  const call = readCall(crewCall)
  if (call === null) return scenes
  const first = readCall(callOfSchedule) ?? call
  const shown = (from: number, time: number) => timeText(timeAfter(date, from, time - from, timeZone))
  let time = call
  return scenes.map((scene) => {
    const start = scene.span ? first + scene.span.from : time
    const end = scene.span ? first + scene.span.to : start + scene.totalMins
    time = Math.max(time, end)
    const from = scene.span ? first : call
    return { ...scene, estStart: shown(from, start), estEnd: shown(from, end) }
  })
}

/** What has to be there on the day, each thing once with its scenes. */
export function breakdownOf(groups: readonly SceneGroup[]): CallSheetDay['breakdown'] {
  const categories = new Map<string, Map<string, string[]>>()
  for (const { sceneNumber, breakdown = {} } of groups) {
    for (const [category, names] of Object.entries(breakdown)) {
      for (const name of names) {
        const elements = categories.get(category) ?? new Map<string, string[]>()
        const scenes = elements.get(name) ?? []
        if (sceneNumber !== 'unassigned' && !scenes.includes(sceneNumber)) scenes.push(sceneNumber)
        categories.set(category, elements.set(name, scenes))
      }
    }
  }
  const placeOf = (category: string) => {
    const place = (breakdownCategories as readonly string[]).indexOf(category)
    return place < 0 ? breakdownCategories.length : place
  }
  return [...categories]
    .sort(([a], [b]) => placeOf(a) - placeOf(b))
    .map(([category, elements]) => ({
      category,
      elements: [...elements].map(([name, scenes]) => ({ name, scenes })),
    }))
}

export function breakdownLabel(category: string, t: Translate): string {
  switch (category) {
    case 'props':
      return t('callSheet.breakdown.props', 'Props')
    case 'wardrobe':
      return t('callSheet.breakdown.wardrobe', 'Wardrobe')
    case 'makeup':
      return t('callSheet.breakdown.makeup', 'Makeup / Hair')
    case 'vehicles':
      return t('callSheet.breakdown.vehicles', 'Vehicles')
    case 'animals':
      return t('callSheet.breakdown.animals', 'Animals')
    case 'sfx':
      return t('callSheet.breakdown.sfx', 'SFX')
    case 'sound':
      return t('callSheet.breakdown.sound', 'Sound')
    case 'setDressing':
      return t('callSheet.breakdown.setDressing', 'Set Dressing')
    case 'specialEquipment':
      return t('callSheet.breakdown.specialEquipment', 'Special Equipment')
    case 'stunts':
      return t('callSheet.breakdown.stunts', 'Stunts')
    case 'extras':
      return t('callSheet.breakdown.extras', 'Extras / Atmosphere')
    case 'notes':
      return t('callSheet.breakdown.notes', 'Production Notes')
    default:
      return category
  }
}
