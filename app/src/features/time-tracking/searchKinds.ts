import { Clock } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { formatDateSpan } from '@/shared/utils/dates'

const matchTimesheet = fieldMatcher(
  ({ name, productionCompany, department, role, crewMemberName }: TimesheetProject) => [
    { key: 'name', value: name, weight: 2 },
    { key: 'client', value: productionCompany, weight: 1.5 },
    { key: 'department', value: department },
    { key: 'role', value: role },
    { key: 'contact', value: crewMemberName },
  ],
)

export const searchKinds = [
  searchKind<TimesheetProject>({
    id: 'timesheet',
    title: (t) => t('search.kind.timesheet', 'Timesheets'),
    icon: Clock,
    order: 70,
    page: '/time-tracking',
    records: timesheetProjects,
    entriesOf: (sheet) => (sheet.deleted ? [] : [sheet]),
    match: matchTimesheet,
    toResult: ({ id, name = '', productionCompany, role, department, startDate, endDate }) => ({
      id,
      name,
      to: `/time-tracking?sheet=${encodeURIComponent(id)}`,
      place: [productionCompany, startDate && formatDateSpan(startDate, endDate || startDate)]
        .filter(Boolean)
        .join(', '),
      client: productionCompany,
      role,
      department,
      date: startDate,
    }),
  }),
]
