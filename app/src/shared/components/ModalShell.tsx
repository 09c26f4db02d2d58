import { Dialog as Base } from '@base-ui/react/dialog'
import {
  type ComponentProps,
  type CSSProperties,
  type ReactNode,
  type RefObject,
  use,
  useLayoutEffect,
  useRef,
} from 'react'
import { flushSync } from 'react-dom'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { useBackToClose } from '@/shared/hooks/ui/useBackToClose'
import { useFocusReturn } from '@/shared/hooks/ui/useFocusReturn'
import { useKeyboardHeight } from '@/shared/hooks/ui/useKeyboardHeight'
import { useOwnPresses } from '@/shared/hooks/ui/useOwnPresses'
import { useClosingMotion, useOpensAfterMount } from '@/shared/hooks/ui/usePopupMotion'
import { classNames } from '@/shared/utils/classNames'
import './ModalShell.css'

export interface ModalShellProps {
  isOpen: boolean
  /** Called for Escape, a press outside and close buttons. */
  onClose: () => void
  /** The accessible name where the content has no `Base.Title`. */
  label?: string
  /** Width in pixels; on phones it is always a sheet as wide as the screen. */
  width?: number
  /** Where the dialog stands: in the middle (on phones at the bottom), or as a panel at one side. */
  place?: 'center' | 'left' | 'right' | 'bottom'
  /** A press outside does nothing; for forms that hold much work. */
  keepOpenOutside?: boolean
  /** Fields in the dialog save while somebody types: Escape closes it, and takes nothing back. */
  savesAtOnce?: boolean
  /** What gets focus first; otherwise the first field or button. */
  initialFocus?: RefObject<HTMLElement | null>
  /** Asked once the dialog has closed: false leaves the focus to the caller; otherwise it goes back to where it was. */
  returnsFocus?: () => boolean | HTMLElement
  /** Gives the submit button the focus first, on touch screens: a field would bring up the keyboard. */
  keepsKeyboardClosed?: boolean
  /** Its form answers Back itself, and leads to the page before. */
  isPage?: boolean
  role?: 'dialog' | 'alertdialog'
  className?: string
  /** What guided tours call it. */
  'data-tour'?: string
  children: ReactNode
}

const fields = ':is(input:not([readonly]), select, textarea, button, a[href], [tabindex="0"]):not(:disabled)'

/** The layer under every dialog and drawer: keeps focus inside, locks the page, gives focus back. */
export function ModalShell({
  isOpen,
  onClose,
  label,
  width,
  place = 'center',
  keepOpenOutside = false,
  savesAtOnce = false,
  initialFocus,
  returnsFocus,
  keepsKeyboardClosed = false,
  isPage = false,
  role = 'dialog',
  className,
  'data-tour': tour,
  children,
}: ModalShellProps) {
  const popup = useRef<HTMLDivElement>(null)
  const layer = useClosingMotion()
  const isShown = useOpensAfterMount(isOpen)
  const ownPresses = useOwnPresses(isShown)
  const latestClose = useRef(onClose)
  useLayoutEffect(() => {
    latestClose.current = onClose
  })
  const close = () => {
    const { activeElement } = document
    // A field may still hold what was typed last; whoever closes has to know of it.
    if (savesAtOnce && activeElement instanceof HTMLElement) flushSync(() => activeElement.blur())
    latestClose.current()
  }
  useBackToClose(isShown && !isPage, close)
  const findFirst = () => {
    const first =
      keepsKeyboardClosed && window.matchMedia('(pointer: coarse)').matches
        ? 'footer [type="submit"]'
        : // The close button in the head stands first, and is passed over. So is whatever is off: it takes no focus. And so
          // is what ends or decides something: Enter at once must not do that unread.
          `.ui-dialog-body ${fields}:not([data-careful]), footer button:not(:disabled, [data-careful])`
    const all = [...(popup.current?.querySelectorAll<HTMLElement>(first) ?? [])]
    // A notice only offers something on the way, such as to throw away what was typed: Enter must not take it.
    return all.find((one) => !one.closest('.ui-notice')) ?? all[0] ?? true
  }
  return (
    <Base.Root
      open={isShown}
      onOpenChange={(open) => !open && close()}
      disablePointerDismissal={keepOpenOutside}
    >
      <Base.Portal ref={layer}>
        <Base.Backdrop className="ui-scrim" />
        <Viewport className={classNames('ui-modal', `at-${place}`)}>
          <Popup
            className={classNames('ui-dialog', className)}
            data-tour={tour}
            data-read-only={use(ReadOnly) ? '' : undefined}
            style={width ? ({ '--dialog-width': `${width}px` } as CSSProperties) : undefined}
            ref={popup}
            initialFocus={initialFocus ?? findFirst}
            returnsFocus={returnsFocus}
            aria-label={label}
            role={role}
            {...ownPresses}
          >
            <SavesAtOnce value={savesAtOnce}>{children}</SavesAtOnce>
          </Popup>
        </Viewport>
      </Base.Portal>
    </Base.Root>
  )
}

/** Knows the height of the keyboard. Only an open dialog asks for it: the browser lays out the page for the answer. */
function Viewport(props: { className: string; children: ReactNode }) {
  const keyboard = { '--keyboard-height': `${useKeyboardHeight()}px` } as CSSProperties
  return <Base.Viewport {...props} style={keyboard} />
}

interface PopupProps extends Omit<ComponentProps<typeof Base.Popup>, 'finalFocus'> {
  ref: RefObject<HTMLDivElement | null>
  returnsFocus: ModalShellProps['returnsFocus']
}

/** Comes and goes with each opening, while the shell may stay. */
const Popup = ({ ref, returnsFocus, ...props }: PopupProps) => (
  <Base.Popup {...props} ref={ref} finalFocus={useFocusReturn(ref, returnsFocus)} />
)
