import type { ComponentType } from 'react'
import { castOfSheet } from '@/data/call-sheets'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import type { Translate } from '@/i18n'
import { CastSection } from '../sections/CastSection'
import { CrewSection } from '../sections/CrewSection'
import { DaySection } from '../sections/DaySection'
import { DocumentsSection } from '../sections/DocumentsSection'
import { DrivesSection } from '../sections/DrivesSection'
import { HotelSection } from '../sections/HotelSection'
import { NotesSection } from '../sections/NotesSection'
import { PaperSection } from '../sections/PaperSection'
import { PlacesSection } from '../sections/PlacesSection'
import { SafetySection } from '../sections/SafetySection'
import { ScenesSection } from '../sections/ScenesSection'
import { SpecsSection } from '../sections/SpecsSection'
import type { SectionProps } from '../sections/sectionProps'
import { TimesSection } from '../sections/TimesSection'

export interface BuilderSection {
  id: string
  title: string
  Section: ComponentType<SectionProps>
  count?: number
  /** People and places of the section are locked one by one while somebody edits them, not all of it. */
  hasOwnLocks?: boolean
}

/** What others of a shared project can't edit meanwhile. */
export const lockIdOf = (sheetId: string, { id, hasOwnLocks }: BuilderSection): string | null =>
  hasOwnLocks ? null : entityIds.callSheetSection(sheetId, id)

/** The builder from top to bottom; phones take it step by step. */
export function builderSections(
  t: Translate,
  { project, sheet, date, liveData }: SectionProps,
): BuilderSection[] {
  const hazards = Object.values(sheet.safetyAssessment ?? {}).filter(({ present }) => present).length
  return [
    { id: 'day', title: t('callSheet.sections.day', 'Day'), Section: DaySection },
    { id: 'times', title: t('callSheet.sections.times', 'Call times'), Section: TimesSection },
    {
      id: 'crew',
      title: t('callSheet.sections.crew', 'Crew'),
      Section: CrewSection,
      hasOwnLocks: true,
      count: sheet.snapshot?.crew.length,
    },
    {
      id: 'cast',
      title: t('callSheet.sections.cast', 'Cast'),
      Section: CastSection,
      count: castOfSheet(sheet, sheet.snapshot?.cast).filter(({ name, actor }) => name || actor).length,
    },
    {
      id: 'scenes',
      title: t('callSheet.sections.scenes', 'Scenes'),
      Section: ScenesSection,
      count: liveData.dayPlan.getScenesForDate(project, date).length + (sheet.scenes?.length ?? 0),
    },
    {
      id: 'places',
      title: t('callSheet.sections.places', 'Places'),
      Section: PlacesSection,
      hasOwnLocks: true,
    },
    { id: 'notes', title: t('callSheet.sections.notes', 'Notes'), Section: NotesSection },
    {
      id: 'drives',
      title: t('callSheet.sections.drives', 'Drives'),
      Section: DrivesSection,
      count: sheet.driveSchedule?.length,
    },
    {
      id: 'hotel',
      title: t('callSheet.sections.hotel', 'Hotel, catering'),
      Section: HotelSection,
      hasOwnLocks: true,
    },
    { id: 'specs', title: t('callSheet.techSpecs.title', 'Technical Specs'), Section: SpecsSection },
    { id: 'safety', title: t('callSheet.sections.safety', 'Safety'), Section: SafetySection, count: hazards },
    { id: 'documents', title: t('documents.title', 'Documents'), Section: DocumentsSection },
    { id: 'paper', title: t('callSheet.sections.paper', 'Sections'), Section: PaperSection },
  ]
}
