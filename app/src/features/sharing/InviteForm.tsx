import { type FormEvent, useRef, useState } from 'react'
import { shareProject } from '@/core/collab'
import { keepProject } from '@/core/projects'
import { useMutation } from '@/core/query'
import type { ProjectInvite } from '@/data/collab'
import { looksLikeEmail, plainEmail, readEmails } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Button, Select, TextField } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { useSenderName } from '@/shared/hooks/collab/useSenderName'
import { duplicate } from '@/shared/hooks/projects/duplicate'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { openSharing } from '@/shared/services/shareRequest'
import { showToast } from '@/shared/services/showToast'
import { copyInviteLink } from './copyInviteLink'
import { KnownPeople } from './KnownPeople'
import { sendInvite } from './sendInvite'

interface InviteFormProps {
  projectId: string
  /** Addresses that need no invitation. */
  known: readonly (string | null | undefined)[]
  /** Who was asked, and hasn't answered yet: they are not offered, and can be asked again. */
  invited?: readonly string[]
  onInvited: () => Promise<void>
}

export function InviteForm({ projectId, known, invited = [], onInvited }: InviteFormProps) {
  const { t, tPlural } = useTranslation()
  const offline = useOfflineReason()
  const [email, setEmail] = useState('')
  const [role, setRole] = useState<ProjectInvite['role']>('editor')
  const [error, setError] = useState('')
  const [isTaken, setIsTaken] = useState(false)
  const form = useRef<HTMLFormElement>(null)
  /** Who is being invited: members of a group stand in no field. */
  const asked = useRef('')
  const sender = useSenderName({ savesOnClose: true })
  const { mutate, isLoading } = useMutation({
    async mutationFn(emails: readonly string[]) {
      asked.current = emails[0] ?? ''
      await sender.keep()
      // The first invitation makes the project a shared one.
      await shareProject(projectId)
      const ids: string[] = []
      try {
        for (const one of emails) {
          asked.current = one
          ids.push(await sendInvite(projectId, { email: one, role, canViewBudget: false }))
        }
      } finally {
        await onInvited()
      }
      return ids
    },
    onSuccess([id = '', ...more]) {
      setEmail((typed) => (readEmails(typed).includes(asked.current) ? '' : typed))
      if (more.length) {
        const message = tPlural('sharing.invitedAll', more.length + 1, {
          one: '{count} person is invited',
          other: '{count} people are invited',
        })
        showToast({ type: 'success', message })
        return
      }
      showToast({
        type: 'success',
        duration: 10_000,
        message: t('sharing.invited', '{email} is invited', { email: asked.current }),
        action: { label: t('sharing.invites.copy', 'Copy link'), onClick: () => void copyInviteLink(id) },
      })
    },
    onError(failure) {
      const reason = sharingError(t, failure)
      // Whoever has closed the dialog meanwhile would take the person for invited.
      if (!form.current) {
        showToast({
          type: 'error',
          title: t('sharing.notInvited', '{email} is not invited', { email: asked.current }),
          message: reason,
        })
      }
      setError(reason)
      setIsTaken((failure as { code?: string }).code === 'project_taken')
    },
  })
  const shareCopy = () => {
    const copy = duplicate(projectId, keepProject)
    if (copy) openSharing(copy.id)
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    if (isLoading || offline) return
    const addresses = readEmails(email)
    const there = new Set(known.map(plainEmail))
    const others = addresses.filter((address) => !there.has(address))
    const problem = !addresses.every(looksLikeEmail)
      ? t('sharing.error.address', 'Enter an email address, such as ida@example.org.')
      : others.length
        ? ''
        : t('sharing.error.member', '{email} is in this project already.', { email: addresses.join(', ') })
    setError(problem)
    if (!problem) mutate(others)
  }

  return (
    <form ref={form} className="share-invite" data-tour="share-invite" noValidate onSubmit={submit}>
      <TextField
        type="email"
        autoComplete="off"
        aria-label={t('sharing.email', 'Email address')}
        placeholder={t('sharing.email', 'Email address')}
        value={email}
        onChange={setEmail}
        error={error}
      />
      <Select
        aria-label={t('sharing.role', 'Role')}
        value={role}
        onChange={setRole}
        options={[
          { value: 'editor', label: t('sharing.roles.editor', 'Editor') },
          { value: 'viewer', label: t('sharing.roles.viewer', 'Viewer') },
        ]}
      />
      <Button type="submit" variant="primary" busy={isLoading} disabledReason={offline}>
        {t('sharing.invite', 'Invite')}
      </Button>
      <KnownPeople
        projectId={projectId}
        typed={email}
        known={[...known, ...invited]}
        isBusy={isLoading || !!offline}
        onChoose={setEmail}
        onInvite={(emails) => {
          setError('')
          mutate(emails)
        }}
      />
      {sender.field}
      {isTaken && <Button onClick={shareCopy}>{t('sharing.shareCopy', 'Share a copy')}</Button>}
    </form>
  )
}
