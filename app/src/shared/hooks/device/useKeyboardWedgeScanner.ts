import { useEffect, useEffectEvent } from 'react'
import { isModifier, scannerGap } from '@/shared/utils/scannerKeys'
import { fieldGuard } from './fieldGuard'
import { usKeyOf } from './usKeys'

interface ScannerOptions {
  isActive?: boolean
  /** Milliseconds between two keys; people type slower. */
  timeout?: number
  minLength?: number
  /** Leaves fields that somebody writes in alone. */
  ignoreOnInputs?: boolean
}

const isWriting = ({ activeElement }: Document) =>
  activeElement instanceof HTMLElement &&
  (activeElement.matches('input, textarea') || activeElement.isContentEditable)

/**
 * Hears a hand scanner, which types its code like a keyboard and ends with Enter. `usCode` are the same keys on a US
 * keyboard, which most scanners imitate: where another one is set up, the code itself is garbled.
 */
export function useKeyboardWedgeScanner(
  onScan: (code: string, usCode: string) => void,
  { isActive = true, timeout = scannerGap, minLength = 3, ignoreOnInputs = false }: ScannerOptions = {},
): void {
  const handleScan = useEffectEvent(onScan)
  useEffect(() => {
    if (!isActive) return
    let code = ''
    let usCode = ''
    let last = 0
    let field = fieldGuard()
    const clear = () => {
      code = ''
      usCode = ''
    }
    const handleKey = (event: KeyboardEvent) => {
      const { key } = event
      if (isModifier(key) || (ignoreOnInputs && isWriting(document))) return
      // The time of the press counts: a page that is busy hears of it later.
      const now = event.timeStamp
      if (usCode && last && now - last > timeout) clear()
      last = now
      if (key === 'Enter') {
        const isCode = usCode.length >= minLength
        const scanned = [code, usCode] as const
        clear()
        last = 0
        if (!isCode) return
        event.preventDefault()
        event.stopPropagation()
        field.restore()
        return handleScan(...scanned)
      }
      // A dead key, as the one for "=" on a German keyboard, produces nothing yet.
      if (key.length !== 1 && key !== 'Dead') return
      if (!usCode) field = fieldGuard()
      // A blank would press the button that has the focus.
      else if (key === ' ' && !field.isText) event.preventDefault()
      if (key.length === 1) code += key
      usCode += usKeyOf(event)
    }
    window.addEventListener('keydown', handleKey, true)
    return () => window.removeEventListener('keydown', handleKey, true)
  }, [isActive, timeout, minLength, ignoreOnInputs])
}
