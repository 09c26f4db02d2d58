import { usePersistedState } from '../storage/usePersistedState'

/**
 * What somebody has closed of the proposed cast: the whole text, and the names in it for which there is no role, such as a brand
 * or a voice from off screen.
 */
export function useDismissedCast(projectId: string) {
  const [dismissed, setDismissed] = usePersistedState(`preproduction.castFound.${projectId}`, '')
  const [names = ''] = dismissed.split(';')
  return { dismissed, setDismissed, dismissedNames: names.split(',') }
}
