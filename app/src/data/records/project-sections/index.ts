import { sectionsIn } from '../../recordSection'

/** Every section of a project, collected from the files in this folder: a new section is a new file. */
export const projectSections = sectionsIn(
  import.meta.glob<object>(['./*.ts', '!./index.ts', '!./*.test.ts'], { eager: true }),
)
