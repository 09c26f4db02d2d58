import { createElement, type FunctionComponent, use } from 'react'
import { loadRecords } from '@/core/records'
import type { Part } from '@/shared/contexts/registries'
import { noteAwaited } from '@/shared/utils/awaited'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

export type LazyPart<Props> = FunctionComponent<Props> & { preload: () => Promise<unknown> }

/** A page, tab or section in a chunk of its own. It appears once that and the long lists that it needs are there. */
export function lazyPart<Props extends object>(
  name: string,
  { load, needs = [] }: Part<Props>,
): LazyPart<Props> {
  const Content = lazyWithRetry(load, { componentName: name })
  if (!needs.length) return Content
  const preload = () => Promise.all([Content.preload(), ...needs.map(loadRecords)])
  let isHere = false
  // biome-ignore lint/correctness/noComponentHookFactories: like "lazy", called once for each part
  function WithLists(props: Props) {
    // Everything is asked for before the first wait, so that it comes at once. Whoever needs a part tells of failures.
    const loading = preload()
    if (isHere) loading.catch(() => {})
    else noteAwaited(loading.then(() => (isHere = true)))
    for (const kind of needs) use(loadRecords(kind))
    return createElement(Content, props)
  }
  return Object.assign(WithLists, { displayName: name, preload })
}
