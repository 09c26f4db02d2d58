import type { ComponentProps, KeyboardEvent } from 'react'
import { isComposing } from '@/shared/utils/isComposing'

interface EnterLeadsOnProps extends Omit<ComponentProps<'div'>, 'onKeyDown'> {
  /** Goes to what comes after a field. Answers false where nothing does: then Enter saves the form, as in any other. */
  onEnter: (field: HTMLInputElement) => boolean
}

/** Fields of a form that are filled in one after the other. */
export function EnterLeadsOn({ onEnter, ...rest }: EnterLeadsOnProps) {
  const handleKeyDown = (event: KeyboardEvent) => {
    const { key, target, currentTarget, nativeEvent } = event
    // Dialogs above the form send their keys here, too.
    const isField = target instanceof HTMLInputElement && currentTarget.contains(target)
    if (key !== 'Enter' || event.defaultPrevented || isComposing(nativeEvent) || !isField) return
    if (onEnter(target)) event.preventDefault()
  }
  // biome-ignore lint/a11y/noStaticElementInteractions: the keys of the fields in it
  return <div {...rest} onKeyDown={handleKeyDown} />
}
