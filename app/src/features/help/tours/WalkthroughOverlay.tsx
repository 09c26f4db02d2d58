import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { TARGET_PADDING } from '../hooks/tourGeometry'
import { playConfetti } from './confetti/playConfetti'
import type { TourState } from './TourProvider'
import { TourTooltipCard } from './TourTooltipCard'
import { findFrontLayer, isLayerOpen } from './tourTarget'
import { firstTour } from './walkthrough'
import './WalkthroughOverlay.css'

/** How far the light stays from the edge of the screen, so that its ring is seen there too. */
const edge = 3

function Light({ targetRect }: Pick<TourState, 'targetRect'>) {
  if (!targetRect) return <i className="tour-light is-nowhere" />
  const left = Math.max(edge, targetRect.left - TARGET_PADDING)
  const top = Math.max(edge, targetRect.top - TARGET_PADDING)
  const right = Math.min(window.innerWidth - edge, targetRect.right + TARGET_PADDING)
  const bottom = Math.min(window.innerHeight - edge, targetRect.bottom + TARGET_PADDING)
  return (
    <i
      className="tour-light"
      style={{ left, top, width: Math.max(0, right - left), height: Math.max(0, bottom - top) }}
    />
  )
}

/** An element that moves into each dialog that opens, since all else is out of reach then. */
function useFrontLayer(): HTMLElement {
  const [host] = useState(() => document.createElement('div'))
  useLayoutEffect(() => {
    const move = () => {
      const layer = findFrontLayer()
      if (host.parentElement !== layer) layer.append(host)
      // The dialog that opens hides all else from screen readers, and may have met it there.
      if (layer !== document.body) {
        for (const part of [host, ...host.querySelectorAll('.tour > *, .tour-card > *')])
          part.removeAttribute('aria-hidden')
      }
    }
    move()
    const observer = new MutationObserver(move)
    observer.observe(document.body, {
      childList: true,
      subtree: true,
      attributeFilter: ['data-closed', 'aria-hidden'],
    })
    return () => {
      observer.disconnect()
      host.remove()
    }
  }, [host])
  return host
}

/** The light around what a step is about, and its card. The page below takes every press as always. */
export function WalkthroughOverlay(props: Omit<TourState, 'isActive'>) {
  const host = useFrontLayer()
  const { skipWalkthrough, completedWalkthroughs, currentWalkthrough, getProgress } = props
  const { current, total } = getProgress()

  const leave = useEffectEvent(skipWalkthrough)
  useEffect(() => {
    let isTaken = false
    // What is open closes by the same key, and may be gone by the time that the document hears of it.
    const note = () => {
      isTaken = isLayerOpen()
    }
    const handleKey = (event: KeyboardEvent) => {
      if (event.key === 'Escape' && !isTaken && !event.defaultPrevented) leave()
    }
    window.addEventListener('keydown', note, true)
    document.addEventListener('keydown', handleKey)
    return () => {
      window.removeEventListener('keydown', note, true)
      document.removeEventListener('keydown', handleKey)
    }
  }, [])

  const celebrates =
    current === total &&
    currentWalkthrough?.id === firstTour &&
    !completedWalkthroughs.includes(currentWalkthrough.id)
  useEffect(() => {
    if (celebrates) playConfetti()
  }, [celebrates])

  return createPortal(
    <div className="tour" data-testid="tour-spotlight-overlay">
      <Light targetRect={props.targetRect} />
      <TourTooltipCard {...props} />
    </div>,
    host,
  )
}
