import { LoaderCircle } from 'lucide-react'
import {
  type ComponentProps,
  type ComponentType,
  type MouseEvent,
  type ReactElement,
  type ReactNode,
  useMemo,
} from 'react'
import { Link } from 'react-router'
import { forOneButton, useSteadyPress } from '@/shared/hooks/ui/useSteadyPress'
import { classNames } from '@/shared/utils/classNames'
import { Tooltip } from './Tooltip'
import './Button.css'

/** A Lucide icon, or any component that draws one. */
export type IconComponent = ComponentType<{ className?: string }>

export type ButtonVariant = 'default' | 'primary' | 'quiet' | 'danger' | 'link'

interface Look {
  variant?: ButtonVariant
  size?: 'md' | 'sm'
}

/** The icon, or a sign of work. A page has dozens, and draws its buttons again with each typed letter. */
const useMark = (Icon: IconComponent | undefined, busy = false) =>
  useMemo(() => {
    if (busy) return <LoaderCircle className="ui-turning" />
    return Icon && <Icon />
  }, [Icon, busy])

interface ButtonProps extends Look, ComponentProps<'button'> {
  icon?: IconComponent
  /** The icon turns and a second press does nothing; let the label say what happens. */
  busy?: boolean
  /** Why the button can't be used now. It stays reachable, so that everybody can learn the reason. */
  disabledReason?: string
  /** What a press is about, where one press leads to the next thing, such as a day: a double tap then counts once. */
  meaning?: string | undefined
}

/** Does something; while it can't, it says why and stays reachable. */
export function Button(props: ButtonProps) {
  const {
    variant = 'default',
    size = 'md',
    icon,
    busy = false,
    disabledReason,
    meaning,
    className,
    children,
    onClick,
    ...rest
  } = props
  const press = useSteadyPress(meaning, onClick)
  const off = busy || Boolean(disabledReason)
  const mark = useMark(icon, busy)
  const button = (
    <button
      type="button"
      // The one blue button of a page, by which tours find it.
      data-tour={variant === 'primary' ? 'page-action' : undefined}
      {...rest}
      className={classNames('ui-button', variant !== 'default' && variant, size === 'sm' && 'sm', className)}
      aria-disabled={off || rest['aria-disabled']}
      aria-busy={busy || undefined}
      {...(off ? { onClick: refuse } : press)}
    >
      {mark}
      {children}
    </button>
  )
  // Once the reason is gone, it is the same button, which keeps the focus and a press that has just begun.
  return 'disabledReason' in props ? <Tooltip content={disabledReason}>{button}</Tooltip> : button
}

// A submit button would otherwise still send its form.
const refuse = (event: MouseEvent) => event.preventDefault()

interface IconButtonProps extends Look, Omit<ComponentProps<'button'>, 'children'> {
  icon: IconComponent
  /** The accessible name, also shown as the tooltip. */
  label: string
  /** Whether the button is on, if it switches something on and off. */
  pressed?: boolean
  busy?: boolean
  /** Why the button can't be used now; shown in place of the label. */
  disabledReason?: string
  /** A dot or number on the icon. */
  badge?: ReactNode
}

/** A button that is only an icon; its label is read aloud, and shown as its tooltip. */
export function IconButton({
  icon,
  label,
  variant = 'quiet',
  size = 'md',
  pressed,
  busy = false,
  disabledReason,
  badge,
  className,
  onClick,
  ...rest
}: IconButtonProps) {
  const off = busy || Boolean(disabledReason)
  const mark = useMark(icon, busy)
  return (
    <Tooltip content={disabledReason ?? label}>
      <button
        type="button"
        {...rest}
        className={classNames(
          'ui-button icon',
          variant !== 'default' && variant,
          size === 'sm' && 'sm',
          className,
        )}
        aria-label={label}
        aria-pressed={pressed}
        aria-disabled={off || rest['aria-disabled']}
        aria-busy={busy || undefined}
        onClick={off ? refuse : forOneButton(onClick)}
      >
        {mark}
        {badge}
      </button>
    </Tooltip>
  )
}

interface ButtonLinkProps extends Look, ComponentProps<typeof Link> {
  icon?: IconComponent
}

/** A link within the application that looks like a button. */
export function ButtonLink({
  variant = 'default',
  size = 'md',
  icon,
  className,
  children,
  ...rest
}: ButtonLinkProps): ReactElement {
  const mark = useMark(icon)
  return (
    <Link
      {...rest}
      className={classNames('ui-button', variant !== 'default' && variant, size === 'sm' && 'sm', className)}
    >
      {mark}
      {children}
    </Link>
  )
}
