/** Whether the browser is taking back what was typed in a field: that is an undo, and no new edit. */
export function isBrowserUndo(): boolean {
  const event: unknown = Reflect.get(globalThis, 'event')
  return typeof InputEvent === 'function' && event instanceof InputEvent && event.inputType === 'historyUndo'
}
