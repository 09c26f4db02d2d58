/*
 * Gives the translated word for a project's stage; without a default case, the string return type
 * lets strict compiler checks report a stage that has no label.
 */
import type { ProjectStage } from '@/data/projects'
import type { Translate } from '@/i18n'

export function stageLabel(stage: ProjectStage, t: Translate): string {
  switch (stage) {
    case 'planned':
      return t('project.stage.planned', 'Planned')
    case 'prep':
      return t('project.stage.prep', 'Preparation')
    case 'shooting':
      return t('project.stage.shooting', 'Shooting')
    case 'wrapped':
      return t('project.stage.wrapped', 'Wrapped')
  }
}
