import { useShortcutText } from '@/shared/hooks/ui/useShortcutText'
import type { ShortcutAction } from '@/shared/utils/shortcuts'
import { HelpText } from '../HelpText'

const Keys = ({ action }: { action: ShortcutAction }) => <kbd>{useShortcutText(action)}</kbd>

/** Names the figure as the look does, and keys as this person presses them. */
export const TourText = ({ text, mascot }: { text: string; mascot: string }) =>
  text
    .replaceAll('{mascot}', mascot)
    .split(/<kbd>([\w-]+)<\/kbd>/)
    .map((piece, index) =>
      index % 2 ? (
        // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the text
        <Keys key={index} action={piece as ShortcutAction} />
      ) : (
        // biome-ignore lint/suspicious/noArrayIndexKey: as above
        <HelpText key={index} text={piece} />
      ),
    )
