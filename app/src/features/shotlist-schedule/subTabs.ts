import type { Part } from '@/shared/contexts/registries'

export interface SubTabProps {
  projectId: string
}

/** A view of the preproduction tab, found in `<folder>/subTab.ts`: it is there as soon as that file is. */
export interface SubTab extends Part<SubTabProps> {
  /** Stands in the address as `?view=<id>`. */
  id: 'script' | 'moodboard' | 'characters' | 'shotlist' | 'floorplan' | 'schedule' | 'location'
  order: number
  titleKey: string
  title: string
  /** Whether the list of scenes stands beside it. */
  hasScenes?: boolean
  /** The tour that shows somebody around it. */
  tour?: string
}

const modules = import.meta.glob<{ subTab: SubTab }>('./*/subTab.ts', { eager: true })

export const subTabs: readonly SubTab[] = Object.values(modules)
  .map(({ subTab }) => subTab)
  .sort((a, b) => a.order - b.order)
