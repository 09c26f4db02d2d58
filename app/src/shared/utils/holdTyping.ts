import { isAnythingAwaited } from './awaited'
import { findFocusable } from './focusable'
import { isEditableTarget } from './isEditableTarget'

const longestWait = 5000

/** So long after a press, what it opens may not even have begun to load. */
const untilLoading = 400

/** Lets a field answer a key. False where it has done everything itself. */
export const pressKey = (field: Element, key: string, shiftKey = false): boolean =>
  field.dispatchEvent(
    new KeyboardEvent('keydown', { key, code: key, shiftKey, bubbles: true, cancelable: true }),
  )

/** Presses Enter in a field as a person would: a choice that is open takes it, otherwise the form is sent. */
function pressEnter(field: Element): void {
  if (pressKey(field, 'Enter') && field instanceof HTMLInputElement) field.form?.requestSubmit()
}

/** Goes to the next field, or back, as browsers do only for a person. */
function pressTab(field: Element, isBack: boolean): void {
  if (!pressKey(field, 'Tab', isBack)) return
  const stops = findFocusable(field.closest<HTMLElement>('[role="dialog"]') ?? document.body)
  const place = stops.indexOf(field as HTMLElement)
  const next = stops.at(isBack ? place - 1 : (place + 1) % stops.length)
  next?.focus()
  if (next instanceof HTMLInputElement) next.select()
}

/** The keys that lead to another field. */
const leads = ['Tab', 'Shift+Tab', 'Enter']

function holdKeys(keys: string[], patience: number): void {
  const hold = (event: KeyboardEvent) => {
    const { key, shiftKey, isTrusted } = event
    // Those that are handed over come by here as well.
    if (!isTrusted || event.ctrlKey || event.metaKey || event.altKey) return
    if (key === 'Backspace') {
      if (!leads.includes(keys.at(-1) ?? '')) keys.pop()
    } else if (key === 'Tab') {
      keys.push(shiftKey ? 'Shift+Tab' : key)
    } else if (key.length === 1 || (key === 'Enter' && keys.length)) {
      keys.push(key)
    } else return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  const waitForField = (event: FocusEvent) => {
    if (!isEditableTarget(event)) return
    window.removeEventListener('focusin', waitForField)
    // What opens a field may select its text right after the focus: the next letter would replace what came before.
    setTimeout(handOver)
  }
  const handOver = () => {
    const place = keys.findIndex((key) => leads.includes(key))
    const text = keys.splice(0, place < 0 ? keys.length : place).join('')
    // The only way by which a field takes text as if it were typed, with all that follows from that.
    if (text && isEditableTarget({ target: document.activeElement }))
      document.execCommand('insertText', false, text)
    if (keys.length) setTimeout(lead)
    else end()
  }
  const lead = () => {
    const key = keys.shift()
    const field = document.activeElement ?? document.body
    if (key !== 'Enter') {
      pressTab(field, key === 'Shift+Tab')
      handOver()
      return
    }
    end()
    // Only the form knows which field comes next, and whether one does.
    if (keys.length) holdKeys(keys, untilLoading)
    pressEnter(field)
  }
  const end = () => {
    clearInterval(timer)
    window.removeEventListener('keydown', hold, true)
    window.removeEventListener('focusin', waitForField)
    window.removeEventListener('pointerdown', end, true)
  }
  let endsAt = Date.now() + patience
  const timer = setInterval(() => {
    // A slow device takes seconds to draw what has just arrived.
    if (isAnythingAwaited()) endsAt = Date.now() + longestWait
    else if (Date.now() > endsAt) end()
  }, 300)
  window.addEventListener('keydown', hold, true)
  window.addEventListener('focusin', waitForField)
  window.addEventListener('pointerdown', end, true)
}

/**
 * Holds what is typed between a press and the field that it opens, until that field is there. Otherwise it
 * would be lost with a form that closes, or taken for shortcuts. Tab and Enter lead on to further fields.
 */
export const holdTyping = ({ text = '', patience = longestWait } = {}): void => holdKeys([...text], patience)

/** What a press may open a form with. Links that only lead on are none: the keys after them are shortcuts. */
const openers = 'button, [role="menuitem"], .ui-button'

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
