/** Milliseconds between two keys of a hand scanner; people type slower. */
export const scannerGap = 50

const modifiers = ['Shift', 'Control', 'Alt', 'Meta']

/** Keys that only change others: the time since them says nothing about who types. */
export const isModifier = (key: string): boolean => modifiers.includes(key)
