import { LoaderCircle } from 'lucide-react'
import type { ComponentProps, ComponentType, MouseEvent, ReactElement, ReactNode } from 'react'
import { Link } from 'react-router'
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

interface ButtonProps extends Look, ComponentProps<'button'> {
  icon?: IconComponent
  /** The icon turns and a second press does nothing; let the label say what happens. */
  busy?: boolean
  /** Why the button can't be used now. It stays reachable, so that everybody can learn the reason. */
  disabledReason?: string
}

export function Button({
  variant = 'default',
  size = 'md',
  icon: Icon,
  busy = false,
  disabledReason,
  className,
  children,
  onClick,
  ...rest
}: ButtonProps) {
  const off = busy || Boolean(disabledReason)
  const Shown = busy ? LoaderCircle : Icon
  const button = (
    <button
      type="button"
      // The one blue button of a page, by which tours find it.
      data-tour={variant === 'primary' ? 'page-action' : undefined}
      {...rest}
      className={classNames('ui-button', variant !== 'default' && variant, size === 'sm' && 'sm', className)}
      aria-disabled={off || rest['aria-disabled']}
      aria-busy={busy || undefined}
      onClick={off ? refuse : onClick}
    >
      {Shown && <Shown className={busy ? 'ui-turning' : undefined} />}
      {children}
    </button>
  )
  return disabledReason ? <Tooltip content={disabledReason}>{button}</Tooltip> : button
}

// A submit button would otherwise still send its form.
const refuse = (event: MouseEvent) => event.preventDefault()

interface IconButtonProps extends Look, Omit<ComponentProps<'button'>, 'children'> {
  icon: IconComponent
  /** The accessible name, also shown as the tooltip. */
  label: string
  /** For buttons that switch something on and off. */
  pressed?: boolean
  busy?: boolean
  /** Why the button can't be used now; shown in place of the label. */
  disabledReason?: string
  /** A dot or number on the icon. */
  badge?: ReactNode
}

export function IconButton({
  icon: Icon,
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
        onClick={off ? refuse : onClick}
      >
        {busy ? <LoaderCircle className="ui-turning" /> : <Icon />}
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
  icon: Icon,
  className,
  children,
  ...rest
}: ButtonLinkProps): ReactElement {
  return (
    <Link
      {...rest}
      className={classNames('ui-button', variant !== 'default' && variant, size === 'sm' && 'sm', className)}
    >
      {Icon && <Icon />}
      {children}
    </Link>
  )
}
