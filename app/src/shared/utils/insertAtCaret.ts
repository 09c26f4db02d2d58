/** Answers the text of a field with words in place of what is selected there. The caret then stands behind them. */
export function insertAtCaret(
  field: HTMLInputElement | HTMLTextAreaElement | null,
  text: string,
  words: string,
): string {
  const start = field?.selectionStart ?? text.length
  const end = field?.selectionEnd ?? start
  const caret = start + words.length
  // Only the next drawing brings the new text into the field.
  requestAnimationFrame(() => {
    field?.focus()
    field?.setSelectionRange(caret, caret)
  })
  return text.slice(0, start) + words + text.slice(end)
}
