import { Tooltip as Base } from '@base-ui/react/tooltip'
import { useEffect, useState } from 'react'
import { type TooltipText, tooltipOf } from './Tooltip'
import './TooltipLayer.css'

const showAfter = 500
/** Long enough to move the pointer onto the text. */
const hideAfter = 150

interface Shown extends TooltipText {
  anchor: Element
}

/** Tells which tooltip the pointer or the focus asks for. */
function watchAnchors(show: (shown: Shown | null) => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let anchor: Element | null = null
  let shownAt: Element | null = null
  const choose = (next: Element | null, delay: number) => {
    clearTimeout(timer)
    anchor = next
    timer = setTimeout(() => {
      const text = next?.isConnected && tooltipOf(next)
      shownAt = next
      show(text ? { ...text, anchor: next } : null)
    }, delay)
  }
  const anchorAt = ({ target }: Event) =>
    target instanceof Element ? target.closest('[data-tooltip]') : null

  const listeners = new AbortController()
  const on = <Name extends keyof DocumentEventMap>(
    name: Name,
    listener: (event: DocumentEventMap[Name]) => void,
  ) => document.addEventListener(name, listener, { signal: listeners.signal, capture: true, passive: true })
  on('pointerover', (event) => {
    if (event.pointerType === 'touch') return
    if (event.target instanceof Element && event.target.closest('.ui-tooltip')) {
      clearTimeout(timer)
      anchor = shownAt
      return
    }
    const next = anchorAt(event)
    if (next !== anchor) choose(next, next ? showAfter : hideAfter)
  })
  on('focusin', (event) => {
    const next = anchorAt(event)
    if (next?.matches(':focus-visible')) choose(next, 0)
  })
  on('focusout', () => choose(null, 0))
  on('click', (event) => {
    const pressed = anchorAt(event)
    // Fingers can't hover: a press is how they ask why nothing happens.
    if (pressed?.matches('[aria-disabled="true"]:not([aria-busy="true"])')) {
      choose(pressed, 0)
      return
    }
    // Whoever has pressed knows what the button does.
    clearTimeout(timer)
    show(null)
  })
  return () => {
    clearTimeout(timer)
    listeners.abort()
  }
}

/** Draws the text of the `Tooltip` in use; one for the whole page. */
export function TooltipLayer() {
  // The last text stays while it fades.
  const [shown, setShown] = useState<Shown | null>(null)
  const [isOpen, setIsOpen] = useState(false)
  useEffect(
    () =>
      watchAnchors((next) => {
        if (next) setShown(next)
        setIsOpen(next !== null)
      }),
    [],
  )
  return (
    <Base.Root
      open={isOpen}
      onOpenChange={(open, details) => {
        // Escape is for the dialog or menu around it.
        if (!open && details.reason === 'escape-key') details.allowPropagation()
        setIsOpen(open)
      }}
    >
      <Base.Portal>
        <Base.Positioner anchor={shown?.anchor} side={shown?.position} sideOffset={6} className="ui-layer">
          <Base.Popup className="ui-tooltip">{shown?.content}</Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
