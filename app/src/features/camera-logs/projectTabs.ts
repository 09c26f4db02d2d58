/*
 * Describes the camera logs tab for the registry of project tabs.
 */
import { ListVideo } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'camera-logs',
    group: 'papers',
    order: 115,
    titleKey: 'cameraLogs.title',
    title: 'Camera Logs',
    icon: ListVideo,
    purposeKey: 'cameraLogs.purpose',
    purpose: 'Every take with its clip and lens',
    // A missing list and an empty one both count as holding nothing.
    holds: ({ cameraLogs }) => Boolean(cameraLogs?.length),
    load: () => import('./CameraLogsTab'),
  },
]
