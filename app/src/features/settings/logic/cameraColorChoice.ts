import { type CameraColor, cameraColor, cameraTapes } from '@/shared/utils/cameraColors'

const letterOf = (index: number) => String.fromCharCode(65 + index)

/**
 * The preference after a camera got another tape. Two cameras with one colour could not be told apart, so the
 * camera that had it takes the one that is now free.
 */
export function chooseTape(preference: unknown, index: number, tape: CameraColor): Record<string, string> {
  const colors = cameraTapes.map((_, place) => cameraColor(place, preference))
  const before = colors[index]
  const owner = colors.findIndex(({ color }) => color === tape.color)
  if (owner >= 0 && before) colors[owner] = before
  colors[index] = tape
  return Object.fromEntries(
    colors.flatMap(({ name, color }, place) =>
      color === cameraTapes[place]?.color ? [] : [[letterOf(place), name || color]],
    ),
  )
}
