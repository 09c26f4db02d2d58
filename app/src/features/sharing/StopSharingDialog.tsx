import { stopSharing } from '@/core/collab'
import { nameOfMember } from '@/core/collab/projectMembers'
import { useMutation } from '@/core/query'
import type { ProjectMember } from '@/data/collab'
import { useTranslation } from '@/i18n'
import { ServerDialog } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { showToast } from '@/shared/services/showToast'

interface StopSharingDialogProps {
  projectId: string
  name: string
  /** Who loses the project. */
  members: readonly ProjectMember[]
  onStopped: () => void
  onClose: () => void
}

export function StopSharingDialog({ projectId, name, members, onStopped, onClose }: StopSharingDialogProps) {
  const { t } = useTranslation()
  const { mutateAsync, isLoading } = useMutation({
    mutationFn: () => stopSharing(projectId),
    onSuccess() {
      showToast({
        type: 'success',
        message: t('project.collab.disabledSuccess', '{name} is yours alone again', { name }),
      })
      onStopped()
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
  })
  const names = members.map(nameOfMember).join(', ')
  return (
    <ServerDialog
      title={t('project.collab.disableTitle', 'Stop sharing {name}?', { name })}
      description={
        names
          ? t(
              'project.collab.disableMsg',
              'The project disappears for {names}, on all their devices, and they can’t hand in hours or expenses any more. Chat, comments and change requests end too. What they did until now stays with you.',
              { names },
            )
          : t('project.collab.disableAlone', 'Open invitations end.')
      }
      action={
        isLoading
          ? t('project.collab.disabling', 'Stopping…')
          : t('project.collab.disableCollab', 'Stop sharing')
      }
      isDestructive
      isBusy={isLoading}
      onSubmit={() => mutateAsync().catch(() => {})} // The error is shown already.
      onClose={onClose}
    />
  )
}
