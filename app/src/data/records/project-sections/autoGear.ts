import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  /** Plain JSON here: whatever reads these fields checks them. */
  interface ProjectSections {
    autoGearMeta?: unknown
    /** Rules of this project. Where it has some, those for all projects don't count. */
    autoGearRules?: unknown
    /** Gear that no rule may add. */
    autoGearExclusions?: unknown
  }
}

export const autoGearMeta = projectSection('autoGearMeta', { inTemplates: 'rules' })
export const autoGearRules = projectSection('autoGearRules', { inTemplates: 'rules' })
export const autoGearExclusions = projectSection('autoGearExclusions', { inTemplates: 'rules' })
