/*
 * Gives a component two ways to edit the pickup appointments of a project. Both pass an edit of
 * the whole map to `change`, which applies it to the project as it is when written and names the
 * step for the history.
 */
import { updateProject } from '@/core/projects'
import type {
  ProviderAppointments,
  ProviderPickupAppointment,
} from '@/data/records/project-sections/providerPickupAppointments'
import { permitPickupRemoval } from '@/data/storage-service'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'

/** Changes single appointments, as they are at that moment: colleagues agree on others meanwhile. */
export function useProviderPickupAppointments(projectId: string) {
  const { t } = useTranslation()
  const userId = useAuthContext().auth.user?.uid
  const change = (edit: (all: ProviderAppointments) => ProviderAppointments) =>
    updateProject(
      projectId,
      (project): Project => ({
        ...project,
        providerPickupAppointments: edit(project.providerPickupAppointments ?? {}),
      }),
      { actionDescription: t('pickups.changed', 'Pickup appointment') },
    )
  return {
    upsertAppointment: (id: string, patch: Partial<ProviderPickupAppointment>) =>
      change((all) => {
        // Saving without a change must not drop the note that the provider was told.
        if (!Object.keys(patch).length) return all
        // The provider was told something else.
        const { sentAt, sentVia, ...before } = all[id] ?? {}
        // The patch wins over what stood there. Without a user the former `updatedBy` stays.
        return { ...all, [id]: { ...before, ...patch, ...(userId && { updatedBy: userId }) } }
      }),
    clearAppointment: (id: string) => {
      // Comes before the change that takes the entry out.
      permitPickupRemoval(projectId, id)
      change(({ [id]: _, ...others }) => others)
    },
  }
}
