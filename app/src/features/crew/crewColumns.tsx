import { toDay } from '@common/wallTime'
import { useContact } from '@/core/contacts'
import { crewStatusOn, isWorking, type ProjectSummary, stripOf, temporaryStatusOn } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Face, ScheduleStrip } from '@/shared/components'
import { departmentColor } from '@/shared/components/departmentColor'
import type { ListColumn } from '@/shared/components/ListPage'
import { ReachLinks } from '@/shared/components/ReachLinks'
import type { Project, TemporaryCrewMember } from '@/types'

export const nameOfMember = ({ name, role }: TemporaryCrewMember, t: Translate): string =>
  name?.trim() || role?.trim() || t('project.crew.unnamed', 'Unnamed')

interface CrewSchedule extends Pick<Project, 'crewSchedule'> {
  summary: ProjectSummary
  temporaryCrew: readonly TemporaryCrewMember[]
  today: string
}

/** Who, what they do, how to reach them, and on which days of the shoot they are there. */
export function crewColumns(
  schedule: CrewSchedule,
  t: Translate,
): readonly ListColumn<TemporaryCrewMember>[] {
  const { summary, temporaryCrew, today, crewSchedule } = schedule
  const temporaryIds = new Set(temporaryCrew.map(({ id }) => id))
  const isThere = (member: TemporaryCrewMember, day: string) =>
    isWorking(
      temporaryIds.has(member.id)
        ? temporaryStatusOn(member, day)
        : crewStatusOn({ crewSchedule }, member, day),
    )
  const planned = summary.days.flatMap((day, index) => (day === 'off' ? [] : toDay(summary.firstDay + index)))
  /** The shoot has moved, or is a copy for another year: on call sheets nobody would miss them. */
  const hasNoDay = (member: TemporaryCrewMember) =>
    planned.length > 0 && !planned.some((day) => isThere(member, day))
  const daysOf = (member: TemporaryCrewMember) => {
    const days = summary.days.map((day, index) =>
      day === 'off' || isThere(member, toDay(summary.firstDay + index)) ? day : 'off',
    )
    return stripOf({ ...summary, days }, today)
  }
  const stripWidth = 5 * stripOf(summary, today).days.length
  return [
    { id: 'face', width: 24, onPhone: 'start', cell: (member) => <MemberFace member={member} /> },
    { id: 'name', onPhone: 'name', cell: (member) => nameOfMember(member, t) },
    {
      id: 'role',
      onPhone: 'detail',
      cell: (member) => (
        <Role member={member} isTemporary={temporaryIds.has(member.id)} hasNoDay={hasNoDay(member)} />
      ),
    },
    ...(stripWidth
      ? [
          {
            id: 'days',
            width: stripWidth,
            from: 780 as const,
            cell: (member: TemporaryCrewMember) => <ScheduleStrip {...daysOf(member)} />,
          },
        ]
      : []),
    { id: 'phone', width: 118, cell: ({ phone }) => phone },
    {
      id: 'reach',
      onPhone: 'side',
      isPhoneOnly: true,
      cell: (member) => <ReachLinks name={nameOfMember(member, t)} phone={member.phone} />,
    },
  ]
}

/** A crew member's face, with the picture of their contact if there is one. */
export function MemberFace({ member, size }: { member: TemporaryCrewMember; size?: 'lg' }) {
  const contact = useContact(member.contactId)
  return (
    <Face
      name={member.name || member.role || '?'}
      src={contact?.photoUrl}
      color={departmentColor(member)}
      size={size}
    />
  )
}

function Role({
  member: { name, role },
  isTemporary,
  hasNoDay,
}: {
  member: TemporaryCrewMember
  isTemporary: boolean
  hasNoDay: boolean
}) {
  const { t } = useTranslation()
  return (
    <>
      {name && role && <span className="clip">{role}</span>}
      {isTemporary && (
        <Badge tone="warning">
          {hasNoDay ? t('project.crew.noDay', 'On no day of the shoot') : t('project.crew.temporary', 'TEMP')}
        </Badge>
      )}
    </>
  )
}
