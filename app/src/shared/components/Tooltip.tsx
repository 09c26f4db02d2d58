import { cloneElement, type ReactElement, type ReactNode, useEffect, useId } from 'react'

export interface TooltipText {
  content: ReactNode
  position: 'top' | 'bottom' | 'left' | 'right'
}

interface TooltipProps extends Partial<TooltipText> {
  /** One element that can take focus and has an accessible name of its own. */
  children: ReactElement<{ 'data-tooltip'?: string }>
}

/** Texts of all tooltips, by the value of `data-tooltip`. */
const texts = new Map<string, TooltipText>()

export const tooltipOf = (element: Element) => texts.get(element.getAttribute('data-tooltip') ?? '')

/**
 * Shows a short text while its child is hovered or focused; without content only the child is shown. `TooltipLayer`
 * draws the texts of all, so that a button costs nothing more and the first screen does not wait for its code.
 */
export function Tooltip({ content, position = 'bottom', children }: TooltipProps) {
  const id = useId()
  useEffect(() => {
    texts.set(id, { content, position })
    return () => {
      texts.delete(id)
    }
  }, [id, content, position])
  return content ? cloneElement(children, { 'data-tooltip': id }) : children
}
