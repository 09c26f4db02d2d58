import { rowsOf, texts } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** People who are invited to a project together, such as "Camera department". */
export interface CrewGroup {
  id: string
  name: string
  emails: string[]
}

declare module '@/data/records/preferences' {
  interface Preferences {
    crewGroups?: CrewGroup[]
  }
}

export const crewGroups = preferenceSection('crewGroups', {
  read: (stored): CrewGroup[] =>
    rowsOf<CrewGroup>(stored).map((group) => ({ ...group, emails: texts(group.emails) })),
})
