import { Suspense } from 'react'
import type { Location } from 'react-router'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { type Navigate, useNewProjectFormFlag } from './useNewProjectFormFlag'

const NewProjectDialog = lazyWithRetry(() => import('./NewProjectDialog'), {
  componentName: 'NewProjectDialog',
})

/** Opens over any page: by its buttons, its key, or an address that asks for it. */
export function NewProjectForm({ location, navigate }: { location: Location; navigate: Navigate }) {
  const { showNewProjectForm, setShowNewProjectForm } = useNewProjectFormFlag(false, location, navigate)
  usePreload(NewProjectDialog)
  if (!showNewProjectForm) return null
  const query = new URLSearchParams(location.search)
  return (
    <Suspense fallback={null}>
      <NewProjectDialog
        folderId={query.get('folder')}
        templateId={query.get('template')}
        onOpen={(address) => navigate(address, { state: { isNew: true } })}
        onClose={() => setShowNewProjectForm(false)}
      />
    </Suspense>
  )
}
