import { useShortcutText } from '@/shared/hooks/ui/useShortcutText'
import type { ShortcutAction } from '@/shared/utils/shortcuts'

/** The keys for an action, as this person presses them. */
export const ShortcutKeys = ({ action }: { action: ShortcutAction }) => <kbd>{useShortcutText(action)}</kbd>
