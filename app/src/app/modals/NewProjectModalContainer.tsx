import { useEffect, useSyncExternalStore } from 'react'
import { NewProjectForm, useNewProjectFormFlag } from '@/features/dashboard'
import { router } from '../routes/AppRoutes'
import { preloadScreen } from '../routes/screens'
import { projectTabs } from '../workspaceParts'

const readLocation = () => router.state.location

/** Where a new project begins. Without its code, what somebody types right after creating one would be lost. */
function preloadFirstTab() {
  void preloadScreen('/project/new')
  projectTabs
    .find(({ id }) => id === 'camera-package')
    ?.load()
    .catch(() => {}) // The page tries again, and says so when it fails.
}

/** Global dialogs stand outside the pages, so this one gets the address handed in. */
export default function NewProjectModalContainer() {
  const location = useSyncExternalStore(router.subscribe, readLocation)
  const { showNewProjectForm: isOpen } = useNewProjectFormFlag(false, location, router.navigate)
  useEffect(() => {
    if (isOpen) preloadFirstTab()
  }, [isOpen])
  return <NewProjectForm location={location} navigate={router.navigate} />
}
