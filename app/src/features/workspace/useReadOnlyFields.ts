import { type RefObject, useEffect } from 'react'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Fields that only look for something: everybody may use them. */
const searches = 'input[type="search"], [role="searchbox"], [role="dialog"] *'

/** Keeps viewers from typing what could not be kept, on every tab alike. */
export function useReadOnlyFields(page: RefObject<HTMLElement | null>, isReadOnly: boolean): void {
  useEffect(() => {
    const element = page.current
    if (!isReadOnly || !element) return
    const refuse = (event: Event) => {
      if ((event.target as Element).matches(searches)) return
      event.preventDefault()
      showToast({
        topic: 'read-only',
        message: translate('sharing.readOnly.refused', 'You can read this project, but not change it.'),
      })
    }
    element.addEventListener('beforeinput', refuse, true)
    return () => element.removeEventListener('beforeinput', refuse, true)
  }, [page, isReadOnly])
}
