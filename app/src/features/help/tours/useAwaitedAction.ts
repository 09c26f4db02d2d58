import { useEffect, useEffectEvent, useState } from 'react'
import { findTarget, shownValue, tourSelector } from './tourTarget'
import type { WalkthroughStep } from './walkthrough'

/** After this long a step that waits for the person offers to go on without them. */
const patience = 20_000

/** Watches the page, which stays as usable as ever, until the person has done what the step asks. */
export function useAwaitedAction(
  stepKey: string,
  { target: lit, waitFor }: Pick<WalkthroughStep, 'target' | 'waitFor'>,
  onDone: () => void,
) {
  const [state, setState] = useState({ stepKey: '', isWaiting: false, hasTimedOut: false })
  const { event, target } = waitFor ?? {}
  const finish = useEffectEvent(() => {
    setState({ stepKey, isWaiting: false, hasTimedOut: false })
    // Whoever types goes on when they have finished.
    if (event !== 'input') onDone()
  })

  useEffect(() => {
    setState({ stepKey, isWaiting: Boolean(event), hasTimedOut: false })
    if (!event || !target) return
    let done: ReturnType<typeof setTimeout> | undefined
    const settle = () => {
      // First the page does what was asked of it.
      done ??= setTimeout(finish)
    }
    // Each form has a button that saves it: only that of the one which the step lights counts.
    const places = [target, lit ?? target].map(tourSelector)
    const listen = ({ target: origin }: Event) =>
      origin instanceof Element && places.every((place) => origin.closest(place)) && settle()
    const name = event === 'focus' ? 'focusin' : event
    // A choice counts once it is made: our own fire no "change", and their options lie outside of them.
    let before: string | null = null
    const compare = () => {
      const element = findTarget(target)
      const value = element ? shownValue(element) : null
      if (before !== null && value !== null && value !== before) settle()
      before ??= value
    }
    const timer = event === 'change' ? setInterval(compare, 150) : undefined
    if (timer) compare()
    else document.addEventListener(name, listen, true)
    const timeout = setTimeout(
      () => setState((current) => (current.isWaiting ? { ...current, hasTimedOut: true } : current)),
      patience,
    )
    return () => {
      clearTimeout(done)
      document.removeEventListener(name, listen, true)
      clearInterval(timer)
      clearTimeout(timeout)
    }
  }, [stepKey, event, target, lit])

  // Before the effect has run, the state is still that of the step before.
  const isCurrent = state.stepKey === stepKey
  return {
    isWaitingForAction: isCurrent ? state.isWaiting : Boolean(waitFor),
    actionTimedOut: isCurrent && state.hasTimedOut,
  }
}
