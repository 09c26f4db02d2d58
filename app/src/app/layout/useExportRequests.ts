import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { eventBus } from '@/shared/services/eventBus'
import { pageActions, paperOf } from '@/shared/services/pageActions'

/** Keys and commands for a PDF mean the paper of the open page. One that still loads answers as soon as it stands. */
export function useExportRequests(): void {
  const [isAsked, setIsAsked] = useState(false)
  const isLoading = useStore(pageActions, ({ loading }) => loading > 0)
  useEffect(() => eventBus.subscribe('project:export-pdf', () => setIsAsked(true)), [])
  useEffect(() => {
    if (!isAsked || isLoading) return
    setIsAsked(false)
    paperOf(pageActions.getState())?.run()
  }, [isAsked, isLoading])
}
