import type { Translate } from '@/i18n'

export type WeatherIcon = 'sun' | 'cloud-sun' | 'cloud' | 'fog' | 'drizzle' | 'rain' | 'snow' | 'thunderstorm'

export type WeatherHazard = 'thunderstorm' | 'snow' | 'rain' | 'heavyRain' | 'freezing' | 'fog'

interface WeatherKind {
  icon: WeatherIcon
  label: (t: Translate) => string
  /** How well such a day suits a shoot outdoors, of 100. */
  score: number
  hazards?: readonly WeatherHazard[]
}

/** The codes that weather services share (WMO 4677, as forecasts use it), each with the first that has its look. */
const kinds: readonly [codes: readonly number[], kind: WeatherKind][] = [
  [[0], { icon: 'sun', label: (t) => t('weather.clear', 'Clear'), score: 100 }],
  [[1], { icon: 'sun', label: (t) => t('weather.mainlyClear', 'Mainly clear'), score: 95 }],
  [[2], { icon: 'cloud-sun', label: (t) => t('weather.partlyCloudy', 'Partly cloudy'), score: 90 }],
  [[3], { icon: 'cloud', label: (t) => t('weather.overcast', 'Overcast'), score: 80 }],
  [[45, 48], { icon: 'fog', label: (t) => t('weather.fog', 'Fog'), score: 55, hazards: ['fog'] }],
  [
    [51, 53, 55],
    { icon: 'drizzle', label: (t) => t('weather.drizzle', 'Drizzle'), score: 50, hazards: ['rain'] },
  ],
  [
    [56, 57, 66, 67],
    {
      icon: 'rain',
      label: (t) => t('weather.freezingRain', 'Freezing rain'),
      score: 10,
      hazards: ['rain', 'freezing'],
    },
  ],
  [[61, 63, 80, 81], { icon: 'rain', label: (t) => t('weather.rain', 'Rain'), score: 30, hazards: ['rain'] }],
  [
    [65, 82],
    {
      icon: 'rain',
      label: (t) => t('weather.heavyRain', 'Heavy rain'),
      score: 10,
      hazards: ['rain', 'heavyRain'],
    },
  ],
  [
    [71, 73, 75, 77, 85, 86],
    { icon: 'snow', label: (t) => t('weather.snow', 'Snow'), score: 30, hazards: ['snow'] },
  ],
  [
    [95, 96, 99],
    {
      icon: 'thunderstorm',
      label: (t) => t('weather.thunderstorm', 'Thunderstorm'),
      score: 0,
      hazards: ['thunderstorm'],
    },
  ],
]

const byCode = new Map(kinds.flatMap(([codes, kind]) => codes.map((code) => [code, kind])))
const unknown: WeatherKind = {
  icon: 'cloud',
  label: (t) => t('weather.unknown', 'Weather unknown'),
  score: 50,
}

export const weatherKindOf = (code: number): WeatherKind => byCode.get(code) ?? unknown

export const isWeather = (code: number, hazard: WeatherHazard): boolean =>
  Boolean(byCode.get(code)?.hazards?.includes(hazard))

/** The name of a phase, from new moon (0) through full moon (0.5) to the next. */
export function moonLabel(phase: number, t: Translate): string {
  switch (Math.round(phase * 4) % 4) {
    case 0:
      return t('weather.newMoon', 'New moon')
    case 1:
      return t('weather.waxingMoon', 'Waxing moon')
    case 2:
      return t('weather.fullMoon', 'Full moon')
    default:
      return t('weather.waningMoon', 'Waning moon')
  }
}
