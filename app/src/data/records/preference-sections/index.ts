import { sectionsIn } from '../../recordSection'

/** What features add to the preferences, collected from the files in this folder. */
export const preferenceSections = sectionsIn(
  import.meta.glob<object>(['./*.ts', '!./index.ts', '!./*.test.ts'], { eager: true }),
)
