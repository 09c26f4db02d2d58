import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { registerOpenForm } from '@/shared/utils/openForms'
import { DiscardDialog } from './DiscardDialog'

interface Form {
  isChanged: boolean
  /** Something is under way: nobody leaves now. */
  isBusy?: boolean
  /** Takes the form off the page. */
  onClose: () => void
  /** Saves a form that saves by itself, in place of asking. */
  saveAnd?: ((then: () => void) => void) | undefined
}

/**
 * Asks before typed text is lost, for whatever holds a form. Its close buttons call `leave`; Back and links ask by
 * themselves. `question` is drawn with the form. Whoever saves calls `release` first, since that may lead to another
 * page.
 */
export function useAskBeforeLeaving({ isChanged, isBusy = false, onClose, saveAnd }: Form) {
  const [wanted, setWanted] = useState<{ then: () => void } | null>(null)
  const isReleased = useRef(false)
  const go = (then = () => {}) => {
    isReleased.current = true
    onClose()
    then()
  }
  const leave = (then = () => {}) => {
    if (isBusy) return
    if (!isChanged || isReleased.current) go(then)
    else if (saveAnd) saveAnd(then)
    else setWanted({ then })
  }
  const hasChanges = useEffectEvent(() => isChanged && !saveAnd && !isReleased.current)
  const leaveNow = useEffectEvent(leave)
  useEffect(() => registerOpenForm({ hasChanges: () => hasChanges(), leave: (then) => leaveNow(then) }), [])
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
