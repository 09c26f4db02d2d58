import type { ComponentProps } from 'react'
import { Button, IconButton } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

interface ToolButtonProps extends Omit<ComponentProps<typeof Button>, 'icon'> {
  icon: ComponentProps<typeof IconButton>['icon']
  /** Says what is chosen now. */
  word: string
  /** Says what the button does, where there is no room for the word. */
  label: string
  /** Something is chosen behind the button: without the word the icon has to say so. */
  isSet?: boolean
}

/** A tool of the list; an icon alone below a width of 1024. */
export function ToolButton({ icon, word, label, isSet, ...button }: ToolButtonProps) {
  const isWide = useMediaQuery('(min-width: 1024px)')
  return isWide ? (
    <Button icon={icon} {...button}>
      <span className="clip">{word}</span>
    </Button>
  ) : (
    <IconButton icon={icon} label={isSet ? `${label}: ${word}` : label} pressed={isSet} {...button} />
  )
}
