import { Calendar } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'calendar',
    group: 'people',
    order: 70,
    titleKey: 'navigation.pages.calendar',
    title: 'Calendar',
    icon: Calendar,
    purposeKey: 'calendar.purpose',
    purpose: 'Prep, shooting and return days',
    holds: ({ id, travelDays }, { calendarEvents }) =>
      Boolean(travelDays?.length) || calendarEvents.some(({ projectId }) => projectId === id),
    load: () => import('./project/ProjectCalendarTab'),
  },
]
