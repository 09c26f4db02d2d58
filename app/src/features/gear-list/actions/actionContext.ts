import type { GearHolder } from '@/core/projects/gearHolders'
import type { RowOwner } from '@/data/projects'
import type { Translate, TranslatePlural } from '@/i18n'
import type { Project } from '@/types'
import type { GearListStore } from '../gearListView'

/** What all actions of one gear list work with. */
export interface ActionContext {
  holder: GearHolder
  view: GearListStore
  t: Translate
  tPlural: TranslatePlural
  setStatus: (text: string) => void
  /** Whose gear a row from the user's own shelf is. */
  owner: RowOwner
  /** Changes the list in one undo step of that name. */
  change: (description: string, update: (project: Project) => Project) => Project | undefined
}
