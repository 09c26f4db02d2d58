/** Milliseconds between two keys of a hand scanner; people type slower. */
export const scannerGap = 50

const modifiers = ['Shift', 'Control', 'Alt', 'Meta']

/** Keys that only change others: the time since them says nothing about who types. */
export const isModifier = (key: string): boolean => modifiers.includes(key)

/** What a scanner types, also where a key such as "=" is a dead one. */
const isTyped = (key: string) => key.length === 1 || key === 'Dead' || key === 'Enter'

type KeyEvent = Pick<KeyboardEvent, 'key' | 'timeStamp' | 'ctrlKey' | 'metaKey' | 'altKey'>

/**
 * Answers for each key in turn whether a hand scanner types it: it follows another one faster than people type, and is no
 * command.
 */
export function watchForScans(): (event: KeyEvent) => boolean {
  let before = ''
  let last = 0
  return ({ key, timeStamp, ctrlKey, metaKey, altKey }) => {
    if (isModifier(key)) return false
    const isFast = timeStamp - last < scannerGap && isTyped(before)
    before = key
    last = timeStamp
    return isFast && isTyped(key) && !ctrlKey && !metaKey && !altKey
  }
}
