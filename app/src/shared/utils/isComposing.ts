interface Key {
  isComposing?: boolean
  keyCode: number
}

/**
 * Whether a key belongs to a word that is still being put together, as in Japanese or Chinese. Safari ends the word before
 * it tells of the Enter that did so: there only this old number says it.
 */
export function isComposing(event: Key | { nativeEvent: Key }): boolean {
  const { isComposing = false, keyCode } = 'nativeEvent' in event ? event.nativeEvent : event
  return isComposing || keyCode === 229
}
