import { Ellipsis } from 'lucide-react'
import { cloneElement, type ReactElement, type ReactNode, Suspense, useState } from 'react'

interface ButtonLike {
  ref?: (element: HTMLElement | null) => void
  onClick?: () => void
  'aria-haspopup'?: 'menu'
  'aria-expanded'?: boolean
}

interface OnFirstPressProps {
  button: ReactElement<ButtonLike>
  /** A lazy menu that opens at once; gets the button as its trigger. */
  children: (trigger: ReactElement) => ReactNode
}

/** The pressed button goes with its focus; what the menu opens gives the focus back to the new one. */
const takeFocus = (element: HTMLElement | null) => element?.focus({ preventScroll: true })

/** A menu that costs nothing before its first use: there is one on each of 200 cards. */
export function OnFirstPress({ button, children }: OnFirstPressProps) {
  const [isPressed, setIsPressed] = useState(false)
  if (isPressed)
    return <Suspense fallback={button}>{children(cloneElement(button, { ref: takeFocus }))}</Suspense>
  return cloneElement(button, {
    'aria-haspopup': 'menu',
    'aria-expanded': false,
    onClick: () => setIsPressed(true),
  })
}

interface ActionsOnFirstPressProps {
  /** "Actions for …" */
  label: string
  children: OnFirstPressProps['children']
}

/** The small "…" of a card or a row. */
export const ActionsOnFirstPress = ({ label, children }: ActionsOnFirstPressProps) => (
  <OnFirstPress
    button={
      <button type="button" className="ui-button quiet icon sm" aria-label={label}>
        <Ellipsis />
      </button>
    }
  >
    {children}
  </OnFirstPress>
)
