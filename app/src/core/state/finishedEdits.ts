/**
 * Saving waits for a pause while somebody types, and only then: whatever else a person does is finished as soon as it
 * is done. Text is so once its field was left, or with Enter or a click.
 */
let isTyping = false

export const isEditFinished = (): boolean => !isTyping

/** `onFinished` is called when what was typed so far is finished. */
export function watchTyping(onFinished: () => void): void {
  if (typeof window === 'undefined') return
  // These listeners come before the handlers of the page, which edit with the same events.
  const options = { capture: true }
  window.addEventListener(
    'input',
    () => {
      isTyping = true
    },
    options,
  )
  const finish = (event: Event) => {
    if (!isTyping || (event instanceof KeyboardEvent && event.key !== 'Enter')) return
    isTyping = false
    onFinished()
  }
  for (const type of ['change', 'focusout', 'click', 'keydown'])
    window.addEventListener(type, finish, options)
}
