/** Milliseconds between two keys of a hand scanner; people type slower. */
export const scannerGap = 50

const modifiers = ['Shift', 'Control', 'Alt', 'Meta']

/** Keys that only change others: the time since them says nothing about who types. */
export const isModifier = (key: string): boolean => modifiers.includes(key)

export interface PressedKey {
  key: string
  /** The `timeStamp` of its event. */
  time: number
}

const isTyped = (key: string) => key.length === 1 || key === 'Dead' || key === 'Enter'

type KeyEvent = Pick<KeyboardEvent, 'key' | 'timeStamp' | 'ctrlKey' | 'metaKey' | 'altKey'>

/** Whether a hand scanner types this: it follows the key before faster than people type, and is no command. */
export const isScannedKey = (
  { key, timeStamp, ctrlKey, metaKey, altKey }: KeyEvent,
  before: PressedKey,
): boolean =>
  timeStamp - before.time < scannerGap &&
  isTyped(before.key) &&
  isTyped(key) &&
  !ctrlKey &&
  !metaKey &&
  !altKey
