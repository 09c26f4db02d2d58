import { mapList, rowsOf, text, withFields, withShapes } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

export interface BriefLocation {
  id: string
  name?: string
  address?: string
  notes?: string
  parking?: string
  /** Missing where nobody knows whether it is indoors. */
  indoor?: boolean
}

export interface BriefHotel {
  id: string
  name?: string
  address?: string
  parking?: string
  /** "HH:MM" */
  breakfastStart?: string
}

export interface BriefTime {
  id: string
  /** "HH:MM" */
  time?: string
  label?: string
  locationName?: string
}

export interface BriefContact {
  id: string
  name?: string
  role?: string
  phone?: string
}

export interface BriefNote {
  id: string
  text?: string
  important?: boolean
}

/** What a person needs to know of a day that somebody else planned: the short of that production's call sheet. */
export interface ShootDayBrief {
  id: string
  title?: string
  /** "YYYY-MM-DD" */
  date: string
  /** "HH:MM" */
  crewCall?: string
  locations: BriefLocation[]
  timeline: BriefTime[]
  hotels: BriefHotel[]
  contacts: BriefContact[]
  customInfos: BriefNote[]
  /** The call sheet from which the brief was taken, for looking things up. */
  source?: { name?: string; text?: string }
  /**
   * The rows that an AI has read so far, by what they are about and by all that they say: who deletes or rewords one doesn't want
   * it back, and the others follow a revised sheet.
   */
  readRows?: string[]
}

declare module '@/types/project' {
  interface ProjectSections {
    shootDayBriefs?: ShootDayBrief[]
  }
}

const readBrief = (brief: ShootDayBrief): ShootDayBrief =>
  withFields(withShapes(brief, { title: 'text', crewCall: 'text' }), {
    date: text(brief.date),
    locations: rowsOf<BriefLocation>(brief.locations),
    timeline: rowsOf<BriefTime>(brief.timeline),
    hotels: rowsOf<BriefHotel>(brief.hotels),
    contacts: rowsOf<BriefContact>(brief.contacts),
    customInfos: rowsOf<BriefNote>(brief.customInfos),
  })

export const shootDayBriefs = projectSection('shootDayBriefs', {
  read: (stored) => mapList(rowsOf<ShootDayBrief>(stored), readBrief),
})
