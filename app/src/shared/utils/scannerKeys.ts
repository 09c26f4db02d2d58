/** Milliseconds between two keys of a hand scanner; people type slower. */
export const scannerGap = 50

const modifiers = ['Shift', 'Control', 'Alt', 'Meta']

/** Keys that only change others: the time since them says nothing about who types. */
export const isModifier = (key: string): boolean => modifiers.includes(key)

/** What codes are made of, also where a key such as "=" is a dead one. */
const isCharacter = (key: string) => key.length === 1 || key === 'Dead'

type KeyEvent = Pick<KeyboardEvent, 'key' | 'timeStamp' | 'ctrlKey' | 'metaKey' | 'altKey'>

/**
 * Answers for each key in turn whether a hand scanner types it: it follows a character faster than people type, and is no
 * command.
 */
export function watchForScans(): (event: KeyEvent) => boolean {
  let before = ''
  let last = 0
  let isScan = false
  return ({ key, timeStamp, ctrlKey, metaKey, altKey }) => {
    if (isModifier(key)) return false
    // Whoever works by keys presses Space or Enter, and Enter right after it.
    const isNext = isScan || (isCharacter(before) && !(key === 'Enter' && before === ' '))
    const isTyped = (isCharacter(key) || key === 'Enter') && !ctrlKey && !metaKey && !altKey
    isScan = isNext && isTyped && timeStamp - last < scannerGap
    before = isTyped ? key : '' // After a command such as Control+E, too, a person may press Enter at once.
    last = timeStamp
    return isScan
  }
}
