/** The emoji of each device category, for texts that leave the application; screens show icons. */
export const categoryEmoji: Readonly<Record<string, string>> = {
  cameras: '📷',
  lenses: '🔍',
  batteries: '🔋',
  monitors: '🖥️',
  video: '📹',
  fiz: '🎚️',
  gimbals: '📽️',
  drones: '🚁',
  audio: '🎤',
  carts: '🛒',
  cages: '📦',
  chargers: '🔌',
  wirelessReceivers: '📡',
  actionCameras: '🎬',
  accessories: '🔧',
  batteryHotswaps: '🔋',
  viewfinders: '👁️',
  directorMonitors: '📺',
  iosVideo: '📱',
  videoAssist: '🎥',
  media: '💾',
  lights: '💡',
}

/** Fills "{name}" in a translated text; what has no value stays as it is written. */
export function fillPlaceholders(fallback: string, text: unknown, vars?: Record<string, unknown>): string {
  if (typeof text !== 'string') return fallback
  if (!vars) return text
  return text.replace(/\{(\w+)\}/g, (written, name: string) => {
    const value = Object.hasOwn(vars, name) ? vars[name] : undefined
    return value === undefined || value === null ? written : String(value)
  })
}

type Named = { id?: unknown; name?: unknown } | null | undefined

/** Whether two lists name the same entries in the same order. */
export function sameIdAndName(a: unknown, b: unknown): boolean {
  if (a === b && Array.isArray(a)) return true
  if (!Array.isArray(a) || !Array.isArray(b) || a.length !== b.length) return false
  return a.every((entry: Named, index) => {
    const other = b[index] as Named
    return entry?.id === other?.id && entry?.name === other?.name
  })
}
