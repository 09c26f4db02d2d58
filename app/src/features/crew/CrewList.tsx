/*
 * Shows the project's crew and temporary crew as one searchable, grouped list, with the open
 * person edited in a panel beside it. Two calls of useCrewDraft supply the rows, one for each list
 * of the project, and an edit or removal from the panel goes back to the draft whose list holds
 * that id. `newId` remembers who was just added, so that a row without any text stays visible
 * while it is being filled in. A removal first asks tiesOfMember what still counts on the person,
 * and waits for a confirmation if there is anything. A contact id in the navigation state opens
 * that person or adds them.
 */
import { UserPlus } from 'lucide-react'
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { findContact } from '@/core/contacts'
import { findProject } from '@/core/projects'
import { getRecords } from '@/core/records'
import { dayRateOf } from '@/data/contacts'
import { summaryOf } from '@/data/projects'
import { contracts } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, EmptyState } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useNow } from '@/shared/hooks/ui/useNow'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { holdTyping } from '@/shared/utils/holdTyping'
import { searchTexts } from '@/shared/utils/searchUtils'
import type { Project, TemporaryCrewMember } from '@/types'
import { CrewPanel } from './CrewPanel'
import { crewColumns, nameOfMember } from './crewColumns'
import { groupCrew } from './groupCrew'
import { tiesOfMember } from './tiesOfMember'
import { useCrewDraft } from './useCrewDraft'

/**
 * The phone is offered twice, as typed and as digits only: '0170 / 12 34' also gives '01701234',
 * so somebody who searches without the spaces has a text that matches. A missing phone stays
 * undefined in both places.
 */
const search = searchTexts(({ name, role, phone, email }: TemporaryCrewMember) => [
  name,
  role,
  phone,
  phone?.replace(/\D/g, ''),
  email,
])

/**
 * Only these four fields count. A member with nothing but a day rate or a contact link has no
 * text, and drops out of the list unless they are the newest one.
 */
const hasText = ({ name, role, phone, email }: TemporaryCrewMember) => Boolean(name || role || phone || email)

interface CrewListProps {
  project: Project
  /** The switch to the other views of the tab. */
  views: ReactNode
}

/** Who works on the project and how to reach them, by department; the open person is edited beside the list. */
export function CrewList({ project, views }: CrewListProps) {
  const { t } = useTranslation()
  // Below this width the view switch is also passed to the list as its facets, besides the
  // subtitle.
  const isWide = useMediaQuery('(min-width: 1024px)')
  const { canEdit, canViewBudget } = useProjectAccess(project.id)
  // Both drafts return their rows as `crew`, so the second is renamed. What is left in `whole` and
  // `temporary` are the actions, which work on one list each and must not be mixed up.
  const { crew, ...whole } = useCrewDraft(project.id)
  const { crew: temporaryCrew, ...temporary } = useCrewDraft(project.id, 'temporaryCrew')
  /** Somebody on whom something still counts. */
  const [leaving, setLeaving] = useState<{ member: TemporaryCrewMember; ties: string[] } | null>(null)
  // Set by `add` alone. Somebody taken in from a contact arrives with their data and is not
  // marked, so Enter in their panel closes it instead of starting another person.
  const [newId, setNewId] = useState<string | null>(null)
  // A day as text compares by value, so a later time on the same day does not rebuild the columns.
  const today = toIsoDay(useNow())
  // These stand in for `project` in the dependencies below. Should the columns come to need
  // another field of the project, it has to be listed there too, or they keep showing the old
  // value.
  const { shootSchedule, travelDays, crewSchedule } = project
  // biome-ignore lint/correctness/useExhaustiveDependencies: of the project, only its schedule decides about the days
  const columns = useMemo(
    () => crewColumns({ summary: summaryOf(project), crewSchedule, temporaryCrew, today }, t),
    [shootSchedule, travelDays, crewSchedule, temporaryCrew, today, t],
  )
  const page = useListPage({
    // Whoever was added and got no name leaves no row behind.
    entries: useMemo(
      () => [...crew, ...temporaryCrew].filter((member) => hasText(member) || member.id === newId),
      [crew, temporaryCrew, newId],
    ),
    address: 'crew',
    search,
    groups: useCallback((members: readonly TemporaryCrewMember[]) => groupCrew(members, t), [t]),
  })
  // A new person starts in the whole-shoot list, with or without a name. The id from whole.add()
  // is what the edit, the mark and the opening all refer to, so it has to come first.
  const add = (name: string) => {
    holdTyping()
    const id = whole.add()
    if (name) whole.edit(id, { name })
    // With a search still active, the new row could be filtered out, as it has no text that
    // matches.
    page.searchFor('')
    setNewId(id)
    page.open(id, { atOnce: true })
  }
  /** Somebody's contact leads here, to take them in. */
  const { newMember } = (useLocation().state ?? {}) as { newMember?: string }
  // As an effect event it reads the current project and rights without being a dependency, so the
  // effect below runs again only when `newMember` changes, not on each edit of the project.
  const takeIn = useEffectEvent((contactId: string) => {
    const contact = findContact(contactId)
    if (!contact) return
    // Both sides go through findContact before their ids are compared, so a stored contactId that
    // now leads to a contact under another id still counts as the same person.
    const known = findProject(project.id)?.crew?.find((one) => findContact(one.contactId)?.id === contact.id)
    if (known) return page.open(known.id)
    // Placed after the lookup on purpose: opening somebody who is found needs no right to edit,
    // adding them does.
    if (!canEdit) return
    const { name, role, phone, email } = contact
    // Without a view of the budget the rate is 0, and spreading `0 && {…}` adds no key at all. A
    // rate of 450 adds { dayRate: 450 }.
    const dayRate = canViewBudget ? dayRateOf(contact) : 0
    const id = whole.add()
    whole.edit(id, { name, role, phone, email, contactId: contact.id, ...(dayRate && { dayRate }) })
    page.open(id)
    showToast({
      type: 'success',
      message: t('library.project.added', 'Added to {project}', { project: project.name }),
    })
  })
  useEffect(() => {
    if (newMember) takeIn(newMember)
  }, [newMember])
  // Looks the id up in the temporary draft; whoever is not found there is handled by the
  // whole-shoot actions.
  const actionsFor = ({ id }: TemporaryCrewMember) =>
    temporaryCrew.some((member) => member.id === id) ? temporary : whole
  const remove = (member: TemporaryCrewMember) => {
    page.close()
    actionsFor(member).remove(member.id)
  }
  // Counted from the stored project, not from the drafts. Somebody who is so far only in a draft
  // does not count, which is why `create` below also looks at page.openId.
  const people = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])]
  // Undefined for whoever may not edit, which takes away both the list's own way to add and the
  // button of the empty state.
  const create = canEdit ? { label: t('project.crew.add', 'Add person'), onSelect: add } : undefined
  return (
    <>
      <ListPage
        page={page}
        isPart
        className="crew-list"
        title={t('project.crew.title', 'Crew')}
        subtitle={views}
        facets={!isWide && <div className="crew-views">{views}</div>}
        columns={columns}
        nameOf={(member) => nameOfMember(member, t)}
        phoneRowHeight={66}
        search={t('project.crew.search', 'Search name, role, number')}
        create={people.length || page.openId ? create : undefined}
        detail={(member) => (
          <CrewPanel
            key={member.id}
            project={project}
            member={member}
            canEdit={canEdit}
            isNew={member.id === newId}
            onEdit={(fields) => actionsFor(member).edit(member.id, fields)}
            onRemove={() => {
              const ties = tiesOfMember(t, project, member, getRecords(contracts))
              // Ties are finished sentences for the dialog. Without any, the person is removed at
              // once and nothing is asked.
              if (ties.length) setLeaving({ member, ties })
              else remove(member)
            }}
            onDone={() => {
              // Enter closes somebody who was there before. For the newest person it starts the
              // next one, so a whole crew can be typed in a row; while their row has no text,
              // Enter does nothing.
              if (member.id !== newId) page.close()
              else if (hasText(member)) add('')
            }}
            onClose={() => {
              // Once the mark is gone, a row that was left without text falls out of the entries.
              setNewId(null)
              page.close()
            }}
          />
        )}
        empty={
          people.length ? undefined : (
            <EmptyState
              illustration="list"
              title={t('project.crew.emptyTitle', 'Nobody in the crew yet')}
              description={t(
                'project.crew.emptyText',
                'Call sheets, contracts and the calendar take names and numbers from here.',
              )}
              action={create && { label: create.label, icon: UserPlus, onClick: () => add('') }}
            />
          )
        }
      />
      {leaving && (
        <ConfirmDialog
          isOpen
          isDestructive
          title={t('project.crew.ties.title', 'Remove {name} from the crew?', {
            name: nameOfMember(leaving.member, t),
          })}
          message={leaving.ties.join(' ')}
          confirmText={t('project.crew.removed', 'Remove from crew')}
          onConfirm={() => {
            // `leaving` is still the value of this render after the state is cleared, so the next
            // line can read the member from it.
            setLeaving(null)
            remove(leaving.member)
          }}
          onCancel={() => setLeaving(null)}
        />
      )}
    </>
  )
}
