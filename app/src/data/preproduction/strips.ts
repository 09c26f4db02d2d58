import type { Scene } from '@/data/records/scenes'

/** The four colours of every stripboard. */
export type Strip = 'int-day' | 'ext-day' | 'int-night' | 'ext-night'

const outside = /^\W*(ext|aussen|außen|a\/i|e\/i)/i
const dark = /\b(night|nacht|nights|nachts|midnight|mitternacht)\b/i

/** Dawn and dusk count as day. */
export function stripOf({
  heading,
  setting,
  time_of_day,
}: Pick<Scene, 'heading' | 'setting' | 'time_of_day'>): Strip {
  const place = outside.test(setting || heading) ? 'ext' : 'int'
  return `${place}-${dark.test(time_of_day || heading) ? 'night' : 'day'}`
}
