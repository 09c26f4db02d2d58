/*
 * Offers the tab to the project view when there is at least one sub tab, and loads its code only
 * when the tab is opened.
 */
import { Film } from 'lucide-react'
import { isMoodboardScene } from '@/data/preproduction'
import type { ProjectTab } from '@/shared/contexts/registries'
import { subTabs } from './subTabs'

export const projectTabs: ProjectTab[] = subTabs.length
  ? [
      {
        id: 'preproduction',
        group: 'people',
        order: 65,
        titleKey: 'preproduction.title',
        title: 'Preproduction',
        icon: Film,
        purposeKey: 'preproduction.purpose',
        purpose: 'Script, shots, floor plans',
        // Moodboard scenes alone don't count; any other scene, script, character or moodboard item
        // with this project's id is enough.
        holds: ({ id }, { scenes, scripts, characters, moodboardItems }) =>
          // A board is there as soon as somebody looks at it.
          scenes.some((scene) => scene.project_id === id && !isMoodboardScene(scene)) ||
          [scripts, characters, moodboardItems].some((list) => list.some((part) => part.project_id === id)),
        load: () => import('./ShotlistScheduleTab'),
      },
    ]
  : []
