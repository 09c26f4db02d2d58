import { useSyncExternalStore } from 'react'
import { NewProjectForm } from '@/features/dashboard'
import { router } from '../routes/AppRoutes'

const readLocation = () => router.state.location

/** Global dialogs stand outside the pages, so this one gets the address handed in. */
export default function NewProjectModalContainer() {
  const location = useSyncExternalStore(router.subscribe, readLocation)
  return <NewProjectForm location={location} navigate={router.navigate} />
}
