/*
 * Passes on the initial load of the projects under names of its own.
 */
import { useInitialLoad } from '@/shared/hooks/storage/useInitialLoad'

export function useProjectsSyncStatus() {
  const { isLoading, progress } = useInitialLoad('projects')
  return { isProjectsSyncing: isLoading, projectsSyncProgress: progress }
}
