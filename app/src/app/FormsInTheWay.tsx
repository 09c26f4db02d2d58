import { useEffect, useEffectEvent, useRef } from 'react'
import { useBlocker, useLocation, useNavigate } from 'react-router'
import { subscribeToOpenForms, topForm } from '@/shared/utils/openForms'

/** With a form in front, Back closes that form and not the page; other ways out of the page wait for its answer. */
export function FormsInTheWay() {
  const navigate = useNavigate()
  const here = useLocation()
  const action = useRef('')
  const blocker = useBlocker(({ currentLocation: from, nextLocation: to, historyAction }) => {
    action.current = historyAction
    const form = topForm()
    if (!form || historyAction === 'POP') return form !== undefined && !form.isLeftPage?.()
    // The page itself may note something in its address meanwhile.
    const isSamePage =
      from.pathname === to.pathname && (historyAction === 'REPLACE' || from.search === to.search)
    return !isSamePage && form.hasChanges()
  })
  const answer = useEffectEvent(() => {
    if (blocker.state !== 'blocked') return
    const { location } = blocker
    blocker.reset()
    const form = topForm()
    if (action.current === 'POP') {
      // The browser first returns from the step back that was held up. A page that is left goes back again after that.
      const isBack = (window.history.state?.key ?? 'default') === here.key
      if (!form?.isLeftPage || isBack) form?.leave()
      else window.addEventListener('popstate', () => form.leave(), { once: true })
    } else {
      form?.leave(
        () => void navigate(location, { state: location.state, replace: action.current === 'REPLACE' }),
      )
    }
  })
  const makeRoom = useEffectEvent(() => {
    const { pathname, search, hash } = window.location
    // A form that the address opens would stand there again on the way back.
    const isInAddress = new URLSearchParams(search).has('action')
    const { idx, usr: state } = window.history.state ?? {}
    if (idx === 0 && !isInAddress)
      void navigate({ pathname, search, hash }, { state, preventScrollReset: true })
  })
  // On the first page of a visit Back would leave the application, past everything that could ask.
  useEffect(() => subscribeToOpenForms(() => makeRoom()), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: its state alone may be the same again before a busy page has drawn
  useEffect(() => answer(), [blocker])
  return null
}
