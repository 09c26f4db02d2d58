import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** The dialog that a page opens with, as the page before has asked for. A reload doesn't open it again. */
export function useFirstDialog<Name extends string>(): Name | undefined {
  const navigate = useNavigate()
  const { state } = useLocation()
  const firstDialog = (state as { firstDialog?: Name } | null)?.firstDialog
  useEffect(() => {
    if (firstDialog) void navigate('.', { replace: true, state: null })
  }, [firstDialog, navigate])
  return firstDialog
}
