/*
 * Turns forecasts, notes about places and hotel breakfasts into a list of warning ids, each with a
 * severity and, for breakfast, the values its message names. mergeShootDayWarnings starts from the
 * breakfast warnings and adds those of each location. It looks a forecast up by the text that
 * mapQueryOf gives, so the forecasts must be keyed by that same text. In every list returned,
 * 'warn' stands before 'info'.
 */
import { readTime, timeText } from '@common/wallTime'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { type ForecastDay, isWeather } from '@/data/weather'
import { mapQueryOf } from './briefRoutes'

export type WarningId =
  | 'indoorDay'
  | 'thunderstorm'
  | 'snowGear'
  | 'rainGear'
  | 'iceRisk'
  | 'coldGear'
  | 'sunProtection'
  | 'strongWind'
  | 'fog'
  | 'breakfastAfterCall'
  | 'breakfastTight'
  | 'rubberBoots'
  | 'hikingBoots'

export interface BriefWarning {
  id: WarningId
  severity: 'warn' | 'info'
  /** What the message names. */
  vars?: Readonly<Record<string, string | number>>
}

/** What the name and the notes of a place tell about the way there, in English and German. */
const terrains: readonly [pattern: RegExp, id: WarningId][] = [
  [/\b(mud|muddy|marsh|swamp|mudflats?)\b|schlamm|matsch|moor\b|\bwatt\b|sumpf/i, 'rubberBoots'],
  [/\b(forest|woods|mountain|hik(e|ing)|long walk)\b|wald|\bberg|gebirge|fußweg|wander/i, 'hikingBoots'],
]

/**
 * A gap of exactly 45 minutes is no longer tight.
 */
const tightMinutes = 45

const mostUrgentFirst = (warnings: readonly BriefWarning[]): BriefWarning[] => [
  ...warnings.filter(({ severity }) => severity === 'warn'),
  ...warnings.filter(({ severity }) => severity === 'info'),
]

interface WeatherOfPlace {
  day?: Partial<ForecastDay> | null | undefined
  indoor?: boolean | undefined
  notesText?: string
}

/** What the forecast and the ground ask for at one place. */
export function buildWeatherWarnings({ day, indoor, notesText = '' }: WeatherOfPlace): BriefWarning[] {
  // Indoors ends the matter: even notes about mud give nothing more. An undefined flag counts as
  // outdoors.
  if (indoor === true) return [{ id: 'indoorDay', severity: 'info' }]
  const found = new Map<WarningId, BriefWarning>()
  const add = (id: WarningId, severity: BriefWarning['severity']) => {
    if (!found.has(id)) found.set(id, { id, severity })
  }
  if (day) {
    // Number.isFinite converts nothing, so null, NaN and numeric strings all count as missing.
    const numberOf = (value: unknown) => (Number.isFinite(value) ? (value as number) : null)
    // A missing code must not become 0, which would pass the range test for sunProtection below.
    const code = numberOf(day.weathercode) ?? -1
    const [coldest, warmest, wind] = [day.tempMin, day.tempMax, day.windMax].map(numberOf)
    const rain = numberOf(day.precipitation) ?? 0
    if (isWeather(code, 'thunderstorm')) add('thunderstorm', 'warn')
    if (isWeather(code, 'snow')) add('snowGear', 'warn')
    // With 3 of rain this is 'info', with 9 it is 'warn'.
    if (isWeather(code, 'rain') || rain >= 2)
      add('rainGear', isWeather(code, 'heavyRain') || rain >= 8 ? 'warn' : 'info')
    // A missing minimum counts as 0, which is above -2 and so warns of no ice.
    if (isWeather(code, 'freezing') || (coldest ?? 0) <= -2) add('iceRisk', 'warn')
    if (coldest != null && coldest <= 3) add('coldGear', 'info')
    if (warmest != null && warmest >= 25 && code >= 0 && code <= 3)
      add('sunProtection', warmest >= 30 ? 'warn' : 'info')
    if (wind != null && wind >= 40) add('strongWind', wind >= 60 ? 'warn' : 'info')
    if (isWeather(code, 'fog')) add('fog', 'info')
  }
  // Runs without a forecast too, since the ground does not depend on one.
  for (const [pattern, id] of terrains) {
    if (pattern.test(notesText)) add(id, 'info')
  }
  return mostUrgentFirst([...found.values()])
}

/** Whether there is time for breakfast before the call. */
export function buildBreakfastWarnings({
  crewCall,
  hotels = [],
  timeline = [],
}: Partial<ShootDayBrief>): BriefWarning[] {
  // Without a readable crew call, the first row with a readable time stands in, by the order of
  // the rows and not by the clock.
  const call = readTime(crewCall) ?? timeline.map(({ time }) => readTime(time)).find((time) => time !== null)
  const starts = hotels.flatMap(({ breakfastStart }) => readTime(breakfastStart) ?? [])
  if (call == null || !starts.length) return []
  // The earliest breakfast of all hotels counts. The list is not empty here, else the minimum
  // would be Infinity.
  const breakfast = Math.min(...starts)
  const vars = { start: timeText(breakfast), call: timeText(call) }
  if (breakfast >= call) return [{ id: 'breakfastAfterCall', severity: 'warn', vars }]
  const minutes = call - breakfast
  return minutes < tightMinutes
    ? [{ id: 'breakfastTight', severity: 'info', vars: { minutes, ...vars } }]
    : []
}

/** All warnings of a day, each once. */
export function mergeShootDayWarnings(
  brief: Partial<ShootDayBrief>,
  forecasts: Readonly<Record<string, Partial<ForecastDay> | null | undefined>>,
): BriefWarning[] {
  const merged = new Map(buildBreakfastWarnings(brief).map((warning) => [warning.id, warning]))
  for (const location of brief.locations ?? []) {
    const query = mapQueryOf(location)
    // A place without a forecast is still judged by its name and notes.
    const ofPlace = buildWeatherWarnings({
      day: Object.hasOwn(forecasts, query) ? forecasts[query] : null,
      indoor: location.indoor,
      notesText: `${location.name ?? ''} ${location.notes ?? ''}`,
    })
    for (const warning of ofPlace) {
      const known = merged.get(warning.id)
      const isWorse = known?.severity === 'info' && warning.severity === 'warn'
      // What holds for one indoor place is not said of the whole day. A known warning is replaced
      // only when 'info' rises to 'warn'.
      if (warning.id !== 'indoorDay' && (!known || isWorse)) merged.set(warning.id, warning)
    }
  }
  return mostUrgentFirst([...merged.values()])
}
