import { useEffect, useEffectEvent, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useCloudSyncConsent } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { InviteForm } from './InviteForm'
import { PeopleList } from './PeopleList'
import { PublicLink } from './PublicLink'
import { StopSharingDialog } from './StopSharingDialog'
import { useProjectPeople } from './useProjectPeople'
import './ShareDialog.css'

interface ShareDialogProps {
  projectId: string
  /** Leaves for another page. */
  onGo: (path: string) => void
  onClose: () => void
}

/** Who plans a project with its owner: they invite people and say what each may do; members see the list and can leave. */
export function ShareDialog({ projectId, onGo, onClose }: ShareDialogProps) {
  const { t } = useTranslation()
  const { auth } = useAuthContext()
  const uid = auth.user?.uid ?? null
  const consent = useCloudSyncConsent(uid)
  const access = useProjectAccess(projectId)
  const people = useProjectPeople(projectId, access.isShared)
  const [isStopping, setIsStopping] = useState(false)
  const project = useProject(projectId)
  const name = project?.name || t('project.untitled', 'Untitled project')
  const needsConsent = consent.status === 'withdrawn' || consent.status === 'missing'
  const canShare = !!uid && !needsConsent
  const isGone = !project
  const close = useEffectEvent(onClose)
  // Whoever has left, or was removed meanwhile, would be asked to share a project without a name.
  useEffect(() => {
    if (isGone) close()
  }, [isGone])

  if (isGone) return null
  if (isStopping) {
    return (
      <StopSharingDialog
        projectId={projectId}
        name={name}
        members={people.members.filter((member) => member.uid !== uid)}
        onStopped={onClose}
        onClose={() => setIsStopping(false)}
      />
    )
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={580}
      className="share-dialog"
      title={t('sharing.title', 'Share {name}', { name })}
      actions={
        <Button variant={canShare ? 'default' : 'quiet'} onClick={onClose}>
          {t('sharing.done', 'Done')}
        </Button>
      }
      summary={
        canShare &&
        access.isShared &&
        access.isOwner && (
          <Button variant="quiet" className="share-stop" onClick={() => setIsStopping(true)}>
            {t('sharing.stop', 'Stop sharing')}
          </Button>
        )
      }
    >
      {canShare ? (
        <>
          {access.isOwner && (
            <InviteForm
              projectId={projectId}
              known={[auth.user?.email, ...people.members.map((member) => member.email)]}
              invited={people.invites.map((invite) => invite.email)}
              onInvited={people.refetch}
            />
          )}
          {access.isShared ? (
            <PeopleList projectId={projectId} uid={uid} isOwner={access.isOwner} {...people} />
          ) : (
            <p className="secondary">
              {t(
                'sharing.explain',
                'Everybody you invite sees the same project and its changes at once. You decide who edits it, and who sees the budget and all contracts.',
              )}
            </p>
          )}
          {access.isOwner && <PublicLink projectId={projectId} />}
        </>
      ) : (
        <SharingNeeds projectId={projectId} isSignedIn={!!uid} onGo={onGo} />
      )}
    </Dialog>
  )
}

/** What has to be there before anybody can join. */
function SharingNeeds({
  projectId,
  isSignedIn,
  onGo,
}: Pick<ShareDialogProps, 'projectId' | 'onGo'> & { isSignedIn: boolean }) {
  const { t } = useTranslation()
  return isSignedIn ? (
    <Notice
      title={t('sharing.needs.consent', 'Sharing needs cloud sync')}
      actions={
        <Button variant="primary" onClick={() => onGo('/settings?section=account')}>
          {t('sharing.needs.openSettings', 'Open settings')}
        </Button>
      }
    >
      {t('sharing.needs.consentText', 'Others can only see what leaves this device.')}
    </Notice>
  ) : (
    <Notice
      title={t('sharing.needs.account', 'Sharing needs an account')}
      actions={
        <Button variant="primary" onClick={() => onGo(`/signin?from=/project/${projectId}`)}>
          {t('sharing.needs.signIn', 'Sign in')}
        </Button>
      }
    >
      {t('sharing.needs.accountText', 'So that only the people you invite can see this project.')}
    </Notice>
  )
}
