import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = []
