import { use, useEffect, useEffectEvent, useState } from 'react'
import { translate } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { reportError } from '@/shared/services/logger'
import { offerPageAction, type PageAction } from '@/shared/services/pageActions'
import { showToast } from '@/shared/services/showToast'

export interface PageStep
  extends Pick<PageAction, 'label' | 'icon' | 'disabledReason' | 'meaning' | 'isInMenu' | 'isDocked'> {
  /** The button is busy as long as its promise runs, and a second press does nothing. */
  run: (button?: Element) => unknown
  /** The step changes what the page shows: whoever may only read has none. */
  edits?: boolean
}

/** Lets the frame offer this while the page stands; pages use it through `usePageExport`. */
export function usePageAction(place: PageAction['place'], given: PageStep | null | undefined) {
  const isReadOnly = use(ReadOnly)
  const step = isReadOnly && given?.edits ? null : given
  const [isBusy, setIsBusy] = useState(false)
  const run = async (button?: Element) => {
    if (!step || step.disabledReason || isBusy) return
    const running = step.run(button)
    if (!(running instanceof Promise)) return
    setIsBusy(true)
    try {
      await running
    } catch (error) {
      reportError({ message: `"${step.label}" failed`, error, source: 'usePageAction' })
      showToast({
        type: 'error',
        message:
          place === 'next'
            ? translate('common.stepFailed', 'That did not work. Try again.')
            : translate('common.pdf.failed', 'The PDF was not made. Try again.'),
      })
    } finally {
      setIsBusy(false)
    }
  }
  const runLatest = useEffectEvent(run)
  const { label, icon, disabledReason, meaning, isInMenu, isDocked } = step ?? {}
  useEffect(() => {
    if (label === undefined) return
    return offerPageAction({
      place,
      label,
      icon,
      disabledReason,
      meaning,
      isInMenu,
      isDocked,
      isBusy,
      run: (button) => void runLatest(button),
    })
  }, [place, label, icon, disabledReason, meaning, isInMenu, isDocked, isBusy])
  return { isBusy, run }
}

/**
 * Keeps the frame's blue button away, for a page that shows its next step in a button of its own. With the label no
 * other part of the page offers the same.
 */
export function useOwnButton(isShown = true, label = ''): void {
  useEffect(() => {
    if (isShown) return offerPageAction({ place: 'own', label, run: () => {} })
  }, [isShown, label])
}
