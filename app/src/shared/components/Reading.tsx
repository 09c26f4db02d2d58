import type { ComponentProps } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Reading.css'

/** Running text: topics, documents and legal pages. A word that stands on the screen is a `<b className="on-screen">`. */
export function Reading({ className, ...rest }: ComponentProps<'article'>) {
  return <article {...rest} className={classNames('ui-reading', className)} />
}
