import { isRecord, ownValue } from './plain'

export interface CameraColor {
  /** "#e30025": dark enough for a white letter, on screen and on paper. */
  color: string
  /** The tape's name ("red"), for `common.tapeColors.<name>`; empty for a colour of the user's own. */
  name: string
  /** The name as an English label; empty for a colour of the user's own. */
  label: string
}

const tape = (name: string, label: string, color: string): CameraColor => ({ name, label, color })

/** The tapes that cameras can carry, in the order A to H; the same values as `--v2-camera-a` to `-h`. */
export const cameraTapes: readonly CameraColor[] = [
  tape('red', 'Red', '#e30025'),
  tape('blue', 'Blue', '#0475c1'),
  tape('green', 'Green', '#008332'),
  tape('yellow', 'Yellow', '#926a06'),
  tape('violet', 'Violet', '#9e3bed'),
  tape('orange', 'Orange', '#b75502'),
  tape('teal', 'Teal', '#097e7e'),
  tape('pink', 'Pink', '#d7018e'),
]

/**
 * The colour of a camera by its position (0 is A); after the eighth camera the colours begin again. The
 * preference `cameraColors` maps letters to tape names or hex colours: {A: "blue", C: "#336699"}; a list in
 * camera order is read too.
 */
export function cameraColor(index: number, preference?: unknown): CameraColor {
  const position = Number.isInteger(index) && index > 0 ? index % cameraTapes.length : 0
  const standard = cameraTapes[position] as CameraColor
  const chosen = Array.isArray(preference)
    ? preference[position]
    : (ownValue(preference, String.fromCharCode(65 + position)) ?? ownValue(preference, String(position)))
  const text = isRecord(chosen) ? chosen.color : chosen
  if (typeof text !== 'string') return standard
  const wanted = text.trim().toLowerCase()
  const named = cameraTapes.find(({ name, color }) => name === wanted || color === wanted)
  if (named) return named
  const own = darkEnough(wanted)
  return own ? { color: own, name: '', label: '' } : standard
}

/** Puts the user's colours in place of the design's, for everything on screen that carries a tape. */
export function applyCameraColors(preference: unknown): void {
  if (typeof document === 'undefined') return
  for (const [index, tape] of cameraTapes.entries()) {
    const { color } = cameraColor(index, preference)
    const token = `--v2-camera-${'abcdefgh'[index]}`
    if (color === tape.color) document.documentElement.style.removeProperty(token)
    else document.documentElement.style.setProperty(token, toChannels(color).join(' '))
  }
}

const toChannels = (hex: string) => [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))

const contrastOfWhite = (channels: readonly number[]) => {
  const [red = 0, green = 0, blue = 0] = channels.map((channel) => {
    const part = channel / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 1.05 / (0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05)
}

/** The colour itself, or the next darker shade on which a white letter has 4.5:1; null for no hex colour. */
export function darkEnough(text: string): string | null {
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/.exec(text)?.[1]
  if (!digits) return null
  const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  let channels = toChannels(`#${full}`)
  while (contrastOfWhite(channels) < 4.5) channels = channels.map((channel) => Math.floor(channel * 0.97))
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`
}
