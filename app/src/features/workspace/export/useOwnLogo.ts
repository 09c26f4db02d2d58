import { useIssuer } from '@/core/companies'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'

/** The logo of the user's business on papers that go to others; this device remembers whether it is wanted. */
export function useOwnLogo() {
  const { logo } = useIssuer()
  const [isWanted, setIsWanted] = usePersistedState('exportLogo', false)
  return {
    hasLogo: Boolean(logo),
    isWanted,
    setIsWanted,
    logo: (isWanted && logo) || undefined,
  }
}
