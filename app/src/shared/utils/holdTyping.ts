import { isEditableTarget } from './isEditableTarget'

const longestWait = 5000

/**
 * Holds what is typed between a press and the field that it opens, until that field is there. Otherwise it
 * would be lost with a form that closes, or taken for shortcuts.
 */
export function holdTyping(): void {
  let text = ''
  const hold = (event: KeyboardEvent) => {
    if (event.ctrlKey || event.metaKey || event.altKey) return
    if (event.key === 'Backspace') text = text.slice(0, -1)
    else if (event.key.length === 1) text += event.key
    else return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  const handOver = (event: FocusEvent) => {
    if (!isEditableTarget(event)) return
    end()
    // The only way by which a field takes text as if it were typed, with all that follows from that.
    if (text) document.execCommand('insertText', false, text)
  }
  const end = () => {
    clearTimeout(timer)
    window.removeEventListener('keydown', hold, true)
    window.removeEventListener('focusin', handOver)
    window.removeEventListener('pointerdown', end, true)
  }
  const timer = setTimeout(end, longestWait)
  window.addEventListener('keydown', hold, true)
  window.addEventListener('focusin', handOver)
  window.addEventListener('pointerdown', end, true)
}
