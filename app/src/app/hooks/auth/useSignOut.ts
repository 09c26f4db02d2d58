import { useCallback } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'

/** Signs out on this device, and answers whether that was done: the backup before clearing it can be cancelled. */
export function useSignOut() {
  const { signOut } = useAuthContext().auth.actions
  const handleSignOut = useCallback(
    async (clearData: boolean, source = 'useSignOut'): Promise<boolean> => {
      try {
        return await signOut({ clearData })
      } catch (error) {
        reportError({ message: 'Sign out error', error, source })
        throw error
      }
    },
    [signOut],
  )
  return { handleSignOut }
}
