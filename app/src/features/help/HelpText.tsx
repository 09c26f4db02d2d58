import { ShortcutKeys } from '@/shared/components/ShortcutKeys'
import type { ShortcutAction } from '@/shared/utils/shortcuts'

/** Marks what stands on the screen, in single quotes, and shows <kbd>quick-search</kbd> as this person presses it. */
export const HelpText = ({ text }: { text: string }) =>
  text.split(/('[^']+'|<kbd>[\w-]+<\/kbd>)/).map((piece, index) => {
    if (index % 2 === 0) return piece
    const action = /<kbd>([\w-]+)/.exec(piece)?.[1]
    return action ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the text
      <ShortcutKeys key={index} action={action as ShortcutAction} />
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: as above
      <b key={index} className="on-screen">
        {piece.slice(1, -1)}
      </b>
    )
  })
