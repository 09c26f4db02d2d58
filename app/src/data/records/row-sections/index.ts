import type { GearRowSection } from '../../recordSection'

const modules = import.meta.glob<Record<string, GearRowSection>>(['./*.ts', '!./index.ts', '!./*.test.ts'], {
  eager: true,
})

/** What features add to each row of a gear list, collected from the files in this folder: a new section is a new file. */
export const rowSections: readonly GearRowSection[] = Object.values(modules).flatMap((module) =>
  Object.values(module),
)
