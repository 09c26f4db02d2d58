/*
 * Finds the icon for a notification type: first by the type itself, then by its category.
 */
import {
  AlarmClock,
  AtSign,
  Car,
  Clapperboard,
  ClipboardPen,
  Cloud,
  type LucideIcon,
  Mail,
  MessageSquare,
  Package,
  PackageX,
  Receipt,
  TriangleAlert,
  Users,
  Wrench,
} from 'lucide-react'
import { type NotificationCategory, typeConfig } from '@/data/notifications'

/**
 * The record has to name each category, so a new one without an icon does not compile.
 */
const ofCategory: Readonly<Record<NotificationCategory, LucideIcon>> = {
  comments: AtSign,
  invites: Mail,
  gear: Package,
  crew: Users,
  projects: Clapperboard,
  business: Receipt,
  system: Cloud,
}
/**
 * Types that differ from their category's icon. A Map answers only for its own keys, whereas a
 * plain object would also find inherited ones such as "constructor".
 */
const ofType = new Map<string, LucideIcon>([
  ['missing_item_overdue', PackageX],
  ['maintenance', Wrench],
  ['departure_reminder', Car],
  ['project_reminder', AlarmClock],
  ['chat', MessageSquare],
  ['approval_request', ClipboardPen],
  ['approval_resolved', ClipboardPen],
  ['conflict', TriangleAlert],
])

export const notificationIcon = (type: string): LucideIcon =>
  ofType.get(type) ?? ofCategory[typeConfig(type).category]
