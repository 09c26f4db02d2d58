import { isAnythingAwaited } from './awaited'
import { isEditableTarget } from './isEditableTarget'

const longestWait = 5000

/** Presses Enter in a field as a person would: a choice that is open takes it, otherwise the form is sent. */
function pressEnter(field: Element | null): void {
  const press = new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true, cancelable: true })
  if (field?.dispatchEvent(press) && field instanceof HTMLInputElement) field.form?.requestSubmit()
}

/**
 * Holds what is typed between a press and the field that it opens, until that field is there. Otherwise it
 * would be lost with a form that closes, or taken for shortcuts.
 */
export function holdTyping({ text = '', patience = longestWait } = {}): void {
  let isSent = false
  const hold = (event: KeyboardEvent) => {
    if (event.ctrlKey || event.metaKey || event.altKey) return
    if (event.key === 'Enter' && text) {
      isSent = true
    } else if (event.key === 'Backspace') {
      text = text.slice(0, -1)
    } else if (event.key.length === 1) {
      if (!isSent) text += event.key // What follows belongs to another field, which nobody knows yet.
    } else return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  const handOver = (event: FocusEvent) => {
    if (!isEditableTarget(event)) return
    window.removeEventListener('focusin', handOver)
    // What opens a field may select its text right after the focus: the next letter would replace what came before.
    setTimeout(() => {
      end()
      // The only way by which a field takes text as if it were typed, with all that follows from that.
      if (text) document.execCommand('insertText', false, text)
      if (isSent) setTimeout(() => pressEnter(document.activeElement))
    })
  }
  const end = () => {
    clearInterval(timer)
    window.removeEventListener('keydown', hold, true)
    window.removeEventListener('focusin', handOver)
    window.removeEventListener('pointerdown', end, true)
  }
  let endsAt = Date.now() + patience
  const timer = setInterval(() => {
    // A slow device takes seconds to draw what has just arrived.
    if (isAnythingAwaited()) endsAt = Date.now() + longestWait
    else if (Date.now() > endsAt) end()
  }, 300)
  window.addEventListener('keydown', hold, true)
  window.addEventListener('focusin', handOver)
  window.addEventListener('pointerdown', end, true)
}

/** What a press may open a form with. Links that only lead on are none: the keys after them are shortcuts. */
const openers = 'button, [role="menuitem"], .ui-button'

/** So long after a press, what it opens may not even have begun to load. */
const untilLoading = 400

let pressedAt: number | null = null

/** Notes the last press, for `holdFirstLetter`. */
export function notePress({ target, timeStamp }: MouseEvent): void {
  pressedAt = target instanceof Element && target.closest(openers) ? timeStamp : null
}

/** Holds a letter that comes before the form that the last press opens. Answers whether it does. */
export function holdFirstLetter(event: KeyboardEvent): boolean {
  const { key, ctrlKey, metaKey, altKey, timeStamp } = event
  const isLetter = key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey
  if (!isLetter || pressedAt === null || isEditableTarget(event)) return false
  if (!isAnythingAwaited() && timeStamp - pressedAt > untilLoading) return false
  holdTyping({ text: key, patience: 1000 })
  return true
}
