import {
  BookOpen,
  Clapperboard,
  Compass,
  DatabaseBackup,
  ListChecks,
  type LucideIcon,
  Package,
  ReceiptText,
  Settings,
  Toolbox,
  Truck,
  Users,
  WandSparkles,
  WifiOff,
} from 'lucide-react'

export const helpCategories = [
  'getting-started',
  'projects',
  'equipment',
  'collaboration',
  'tools',
  'commerce',
  'reference',
  'settings',
] as const
export type HelpCategory = (typeof helpCategories)[number]

export const categoryIcons: Readonly<Record<HelpCategory, LucideIcon>> = {
  'getting-started': Compass,
  projects: Clapperboard,
  equipment: Package,
  collaboration: Users,
  tools: Toolbox,
  commerce: ReceiptText,
  reference: BookOpen,
  settings: Settings,
}

interface TopicMeta {
  category: HelpCategory
  icon: LucideIcon
  /** Where help begins with it: an address, or a tab of a project such as "project/gear-list". The first is its own place. */
  pages: readonly string[]
}

/** What a topic's file doesn't say. */
export const topicMeta: ReadonlyMap<string, TopicMeta> = new Map<string, TopicMeta>([
  ['getting-started', { category: 'getting-started', icon: Compass, pages: ['/', 'project/camera-package'] }],
  ['offline-workflow', { category: 'getting-started', icon: WifiOff, pages: ['/settings', '/'] }],
  [
    'auto-gear',
    { category: 'projects', icon: WandSparkles, pages: ['project/gear-list', 'project/auto-gear'] },
  ],
  ['bulk-operations', { category: 'projects', icon: ListChecks, pages: ['project/gear-list'] }],
  ['provider-system', { category: 'equipment', icon: Truck, pages: ['project/gear-list'] }],
  ['backup-restore', { category: 'settings', icon: DatabaseBackup, pages: ['/settings#backup'] }],
])
