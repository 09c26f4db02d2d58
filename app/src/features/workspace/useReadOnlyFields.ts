import { useEffect } from 'react'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Fields that only look for something: everybody may use them. */
const searches = 'input[type="search"], [role="searchbox"], [role="dialog"] *'

/** Keeps viewers from typing what could not be kept, on every tab alike. */
export function useReadOnlyFields(page: HTMLElement | null, isReadOnly: boolean): void {
  useEffect(() => {
    if (!isReadOnly || !page) return
    const refuse = (event: Event) => {
      if ((event.target as Element).matches(searches)) return
      event.preventDefault()
      showToast({
        topic: 'read-only',
        message: translate('sharing.readOnly.refused', 'You can read this project, but not change it.'),
      })
    }
    page.addEventListener('beforeinput', refuse, true)
    return () => page.removeEventListener('beforeinput', refuse, true)
  }, [page, isReadOnly])
}
