import { FileText } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/pdf-tools',
    name: 'PdfToolsRoute',
    place: { group: 'tools', icon: FileText },
    load: () => import('./catalogue/PdfToolsRoute'),
  },
  {
    path: '/pdf-tools/workflow-editor',
    name: 'WorkflowEditorPage',
    load: () => import('./workflow/WorkflowEditorPage'),
  },
  {
    path: '/pdf-tools/:toolSlug',
    name: 'PdfToolRoute',
    load: () => import('./PdfToolRoute'),
  },
]
