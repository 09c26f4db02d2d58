import { Users } from 'lucide-react'
import { waysToDial } from '@/core/contacts/waysToDial'
import { fieldMatcher, searchKind } from '@/core/search'
import { departmentLabel, departmentOfPerson, roleInAllWords } from '@/data/collab'
import { projects } from '@/data/records/projects'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'
import type { CrewMember, Project } from '@/types'

interface Booked {
  project: Project
  member: CrewMember
}

const matchProjectCrew = fieldMatcher(({ project, member }: Booked) => [
  { key: 'name', value: member.name, weight: FIELD_WEIGHTS['crew.name'] },
  {
    key: 'role',
    value: member.role && roleInAllWords(member.role),
    ...(member.role && { shown: member.role }),
    weight: FIELD_WEIGHTS['crew.role'],
  },
  {
    key: 'phone',
    value: member.phone && waysToDial([member.phone]),
    ...(member.phone && { shown: member.phone }),
    weight: 0.8,
  },
  { key: 'email', value: member.email, weight: 0.8 },
  { key: 'project', value: project.name, isAround: true },
])

export const searchKinds = [
  searchKind<Project, Booked>({
    id: 'crew',
    title: (t) => t('search.kind.crew', 'Crew of projects'),
    icon: Users,
    order: 50,
    page: '/project/:projectId',
    records: projects,
    entriesOf: (project) =>
      project.deletedAt
        ? []
        : [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].flatMap((member) =>
            member.name ? { project, member } : [],
          ),
    match: matchProjectCrew,
    toResult: ({ project, member }, { t }) => {
      const name = project.name || t('project.untitled', 'Untitled project')
      const department = departmentOfPerson(member)
      return {
        id: `${project.id}/${member.id}`,
        name: member.name ?? '',
        to: `/project/${encodeURIComponent(project.id)}?tab=crew&focus=crew:${encodeURIComponent(member.id)}`,
        place: [member.role, name].filter(Boolean).join(', '),
        project: { id: project.id, name },
        role: member.role,
        department: department && departmentLabel(t, department),
      }
    },
  }),
]
