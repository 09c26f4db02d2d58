import { ChevronDown, Mail } from 'lucide-react'
import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from 'react'
import { refreshSharedProjects } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { refreshProjectMembers } from '@/core/collab/projectMembers'
import { useMutation } from '@/core/query'
import type { BackendClient } from '@/data/backendClient'
import type { ProjectInvite, ProjectMember } from '@/data/collab'
import {
  changeMemberPermissions,
  changeMemberRole,
  removeMember,
  withdrawInvite,
} from '@/data/collab/collabProjectMembership'
import { useTranslation } from '@/i18n'
import { Button, ErrorState, Menu, PersonAvatar, Skeleton, ToggleSwitch } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { noteLeaving } from './announceSharing'
import { copyInviteLink } from './copyInviteLink'
import { sendInvite } from './sendInvite'

interface PeopleListProps {
  projectId: string
  uid: string
  isOwner: boolean
  members: readonly ProjectMember[]
  invites: readonly ProjectInvite[]
  isLoading: boolean
  isError: boolean
  refetch: () => Promise<void>
}

export function PeopleList({
  projectId,
  uid,
  isOwner,
  members,
  invites,
  isLoading,
  isError,
  refetch,
}: PeopleListProps) {
  const { t, tPlural } = useTranslation()
  const [changedRow, setChangedRow] = useState('')
  const list = useRef<HTMLUListElement>(null)
  const findMenus = () => [...(list.current?.querySelectorAll<HTMLElement>('[aria-haspopup="menu"]') ?? [])]
  const changedMenu = useRef(0)
  const isThere = [...members.map(({ uid }) => uid), ...invites.map(({ id }) => id)].includes(changedRow)
  // Whoever removes somebody by key goes on with the next one, and not at the top of the dialog.
  const goOn = useEffectEvent(() => {
    const menus = findMenus()
    if (changedRow && document.activeElement?.matches('body, [role="dialog"]'))
      (menus[changedMenu.current] ?? menus.at(-1))?.focus()
  })
  useEffect(() => {
    if (!isThere) goOn()
  }, [isThere])
  const { mutate, isLoading: isChanging } = useMutation({
    async mutationFn(change: (client: BackendClient) => Promise<unknown>) {
      await askCollab(change)
      await refetch()
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
    onSuccess: () => refreshProjectMembers(projectId),
  })
  const isBusy = (row: string) => isChanging && row === changedRow
  const change = (row: string, work: (client: BackendClient) => Promise<unknown>) => ({
    disabled: isBusy(row),
    onSelect() {
      setChangedRow(row)
      changedMenu.current = findMenus().findIndex((menu) => menu.matches('[aria-expanded="true"]'))
      mutate(work)
    },
  })
  const permit = (member: string, permissions: Parameters<typeof changeMemberPermissions>[3]) =>
    change(member, (client) => changeMemberPermissions(client, projectId, member, permissions)).onSelect
  const leave = async (client: BackendClient) => {
    noteLeaving(projectId)
    await removeMember(client, projectId, uid)
    await refreshSharedProjects()
  }

  if (isError && !members.length) {
    return (
      <ErrorState
        title={t('sharing.people.failed', 'The list of people could not be loaded')}
        primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
      />
    )
  }
  if (isLoading && !members.length) return <Skeleton className="share-loading" />
  const roles = {
    owner: t('sharing.roles.owner', 'Owner'),
    editor: t('sharing.roles.editor', 'Editor'),
    viewer: t('sharing.roles.viewer', 'Viewer'),
  }
  return (
    <ul ref={list} className="share-people">
      <li className="share-head muted" aria-hidden="true">
        <span />
        <span>
          {tPlural('sharing.people.count', members.length, {
            one: '{count} person',
            other: '{count} people',
          })}
        </span>
        <span>{t('sharing.role', 'Role')}</span>
        <span>{t('sharing.budget', 'Budget')}</span>
        <span>{t('sharing.contracts', 'Contracts')}</span>
      </li>
      {members.map((member) => {
        const name = member.displayName || member.email || t('sharing.people.unknown', 'Someone')
        const isMe = member.uid === uid
        const items = [
          ...(['editor', 'viewer'] as const).map((role) => ({
            label: roles[role],
            checked: member.role === role,
            closes: true,
            ...change(member.uid, (client) => changeMemberRole(client, projectId, member.uid, role)),
          })),
          'line' as const,
          {
            label: t('sharing.people.remove', 'Remove'),
            danger: true,
            asksFirst: t('sharing.people.removeSure', 'Remove?'),
            ...change(member.uid, (client) => removeMember(client, projectId, member.uid)),
          },
        ]
        return (
          <li key={member.uid}>
            <PersonAvatar uid={member.uid} name={name} photoURL={member.photoURL} />
            <span className="share-name">
              <b className="clip">{name}</b>
              <span className="muted clip">
                {[isMe && t('sharing.people.you', 'you'), member.displayName && member.email]
                  .filter(Boolean)
                  .join(' · ')}
              </span>
            </span>
            {isOwner && !isMe ? (
              <Menu
                trigger={
                  <RoleButton busy={isBusy(member.uid)} aria-label={`${name}: ${roles[member.role]}`}>
                    {roles[member.role]}
                  </RoleButton>
                }
                items={items}
              />
            ) : isMe && !isOwner ? (
              <Menu
                trigger={<RoleButton busy={isBusy(uid)}>{roles[member.role]}</RoleButton>}
                items={[
                  {
                    label: t('sharing.people.leave', 'Leave project'),
                    danger: true,
                    asksFirst: t('sharing.people.leaveSure', 'Leave?'),
                    ...change(uid, leave),
                  },
                ]}
              />
            ) : (
              <span className="share-role secondary">{roles[member.role]}</span>
            )}
            {isOwner && !isMe && (
              <div className="share-rights">
                <span aria-hidden="true">{t('sharing.budget', 'Budget')}</span>
                <ToggleSwitch
                  aria-label={t('sharing.people.seesBudget', '{name} sees the budget', { name })}
                  checked={member.canViewBudget}
                  onChange={permit(member.uid, { canViewBudget: !member.canViewBudget })}
                />
                <span aria-hidden="true">{t('sharing.contracts', 'Contracts')}</span>
                <ToggleSwitch
                  aria-label={t('sharing.people.seesContracts', '{name} sees all contracts', { name })}
                  checked={member.canViewAllContracts}
                  onChange={permit(member.uid, { canViewAllContracts: !member.canViewAllContracts })}
                />
              </div>
            )}
          </li>
        )
      })}
      {invites.map((invite) => (
        <li key={invite.id}>
          <span className="share-pending" aria-hidden="true">
            <Mail />
          </span>
          <span className="share-name">
            <b className="clip">{invite.email}</b>
            <span className="muted clip">{inviteState(invite)}</span>
          </span>
          <Menu
            trigger={
              <RoleButton busy={isBusy(invite.id)} aria-label={`${invite.email}: ${roles[invite.role]}`}>
                {roles[invite.role]}
              </RoleButton>
            }
            items={[
              {
                label: t('sharing.invites.copy', 'Copy link'),
                onSelect: () => void copyInviteLink(invite.id),
              },
              {
                label: t('sharing.invites.again', 'Send again'),
                ...change(invite.id, () => sendInvite(projectId, invite)),
              },
              'line',
              {
                label: t('sharing.invites.withdraw', 'Withdraw'),
                danger: true,
                ...change(invite.id, (client) => withdrawInvite(client, invite.id)),
              },
            ]}
          />
        </li>
      ))}
    </ul>
  )

  function inviteState({ expiresAt }: ProjectInvite): string {
    return Date.parse(expiresAt) > Date.now()
      ? t('sharing.invites.open', 'Invited, open until {date}', { date: formatDate(expiresAt) })
      : t('sharing.invites.ended', 'The invitation has ended')
  }
}

/** Opens what can be done with a person. While that is done, the sign of work stands in the arrow's place. */
const RoleButton = ({ children, ...props }: ComponentProps<typeof Button>) => (
  <Button variant="quiet" size="sm" {...props}>
    {children}
    {!props.busy && <ChevronDown />}
  </Button>
)
