import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'camera-logs',
    group: 'papers',
    order: 115,
    titleKey: 'cameraLogs.title',
    title: 'Camera Logs',
    load: () => import('./CameraLogsTab'),
  },
]
