import type { ComponentType } from 'react'

export interface SubTabProps {
  projectId: string
}

/** A view of the preproduction tab, found in `<folder>/subTab.ts`: it is there as soon as that file is. */
export interface SubTab {
  /** Stands in the address as `?view=<id>`. */
  id: 'script' | 'moodboard' | 'characters' | 'shotlist' | 'floorplan' | 'schedule' | 'location'
  order: number
  titleKey: string
  title: string
  /** Whether the list of scenes stands beside it. */
  hasScenes?: boolean
  load: () => Promise<{ default: ComponentType<SubTabProps> }>
}

const modules = import.meta.glob<{ subTab: SubTab }>('./*/subTab.ts', { eager: true })

export const subTabs: readonly SubTab[] = Object.values(modules)
  .map(({ subTab }) => subTab)
  .sort((a, b) => a.order - b.order)
