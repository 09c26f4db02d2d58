import { type DOMAttributes, type MouseEvent, useRef } from 'react'

/** Nobody reads a new label and decides in less time, in milliseconds. */
const pause = 1000

/**
 * Lets a press do nothing that somebody meant for what the button did before: the second tap of a double one where the
 * first has given the button another `meaning`, such as the next day, and one that changes it by leaving a field. Without
 * a meaning all presses count.
 */
export function useSteadyPress<Target>(
  meaning: string | undefined,
  onClick: ((event: MouseEvent<Target>) => void) | undefined,
): Pick<DOMAttributes<Target>, 'onPointerDown' | 'onClick'> {
  const last = useRef({ at: Number.NEGATIVE_INFINITY, meaning })
  const begun = useRef<string>(undefined)
  /** The first press since then, unless it was on this button: React may have drawn it anew meanwhile. */
  const pressElsewhere = useRef<Event>(undefined)
  if (meaning === undefined) return { onClick }
  return {
    onPointerDown({ nativeEvent }) {
      begun.current = meaning
      if (pressElsewhere.current === nativeEvent) pressElsewhere.current = undefined
    },
    onClick(event) {
      const { timeStamp: now, detail } = event
      // Keys press without a pointer, which may have been lifted beside the button before.
      const meant = (detail > 0 && begun.current) || meaning
      begun.current = undefined
      const isHasty = last.current.meaning !== meaning && now - last.current.at < pause
      // Whoever chooses something else in between, such as another day, knows what the button means by now.
      if (meant !== meaning || (isHasty && !pressElsewhere.current)) {
        event.preventDefault()
        return
      }
      last.current = { at: now, meaning }
      pressElsewhere.current = undefined
      const notePress = (press: Event) => {
        pressElsewhere.current = press
      }
      document.addEventListener('pointerdown', notePress, { capture: true, once: true })
      onClick?.(event)
    },
  }
}

/**
 * Lets a double press count once where the next thing takes its place at once, and people go through many: they may press
 * keys as fast as they like.
 */
export const oncePerPress =
  (act: () => void) =>
  ({ detail }: MouseEvent): void => {
    if (detail < 2) act()
  }

let began: EventTarget | undefined

/**
 * Lets a double press count for the button alone on which it began: where a row of a list has gone, the next one moves up
 * below the pointer.
 */
export const forOneButton =
  (onClick: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined) =>
  (event: MouseEvent<HTMLButtonElement>): void => {
    const { detail, currentTarget } = event
    if (detail > 1 && currentTarget !== began) {
      event.preventDefault()
      return
    }
    began = currentTarget
    onClick?.(event)
  }
