import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { registerOpenForm } from '@/shared/utils/openForms'
import { DiscardDialog } from './DiscardDialog'

interface Form {
  isChanged: boolean
  /** Something is under way: nobody leaves now. */
  isBusy?: boolean
  /** Takes the form off the page. */
  onClose: () => void
  /** Leads to the page before, where the form is a page of its own; from `useLeavePage`. */
  leavePage?: () => void
  /** Saves a form that saves by itself, in place of asking. */
  saveAnd?: ((then: () => void) => void) | undefined
}

/**
 * Asks before typed text is lost, for whatever holds a form. Its close buttons call `leave`; Back and links ask by
 * themselves. `question` is drawn with the form. Whoever saves calls `release` first, since that may lead to another
 * page.
 */
export function useAskBeforeLeaving({ isChanged, isBusy = false, onClose, leavePage, saveAnd }: Form) {
  const [wanted, setWanted] = useState<{ then: (() => void) | undefined } | null>(null)
  const isReleased = useRef(false)
  const hasLeft = useRef(false)
  const [isLeavingPage, setIsLeavingPage] = useState(false)
  const go = (then?: () => void) => {
    isReleased.current = true
    hasLeft.current = true
    onClose()
    if (then) then()
    else if (leavePage) {
      setWanted(null)
      setIsLeavingPage(true)
    }
  }
  // The question has gone by then. On phones a step back would only have closed it.
  const leavePageNow = useEffectEvent(() => leavePage?.())
  useEffect(() => {
    if (isLeavingPage) leavePageNow()
  }, [isLeavingPage])
  const leave = (then?: () => void) => {
    if (isBusy) return
    if (!isChanged || isReleased.current) go(then)
    else if (saveAnd) saveAnd(then ?? (() => {}))
    else setWanted({ then })
  }
  const hasChanges = useEffectEvent(() => isChanged && !saveAnd && !isReleased.current)
  const leaveNow = useEffectEvent(leave)
  const isPage = leavePage !== undefined
  useEffect(
    () =>
      registerOpenForm({
        hasChanges: () => hasChanges(),
        leave: (then) => leaveNow(then),
        ...(isPage && { isLeftPage: () => hasLeft.current }),
      }),
    [isPage],
  )
  return {
    leave,
    release: (isFree = true) => {
      isReleased.current = isFree
    },
    question: (
      <DiscardDialog
        isOpen={wanted !== null}
        onGoOn={() => setWanted(null)}
        onDiscard={() => go(wanted?.then)}
      />
    ),
  }
}
