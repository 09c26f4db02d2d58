import { act, renderHook } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { queryClient, useMutation, useQuery } from '.'

let keys = 0
const newKey = () => ['list', ++keys]
const settle = () => act(() => new Promise<void>((resolve) => setTimeout(resolve)))

describe('useQuery', () => {
  it('shows fresh data of another screen at once, and asks again on refetch', async () => {
    const key = newKey()
    const queryFn = vi.fn().mockResolvedValueOnce(['a']).mockResolvedValueOnce(['a', 'b'])
    const first = renderHook(() => useQuery({ queryKey: key, queryFn }))
    expect(first.result.current.isLoading).toBe(true)
    await settle()
    const second = renderHook(() =>
      useQuery({ queryKey: [...key], queryFn, select: (names: string[]) => names.length }),
    )
    expect(second.result.current).toMatchObject({ data: 1, isLoading: false })
    expect(queryFn).toHaveBeenCalledTimes(1)
    await act(() => first.result.current.refetch())
    expect([first.result.current.data, second.result.current.data]).toEqual([['a', 'b'], 2])
  })

  it('never shows the data of the key before', async () => {
    const one = newKey()
    const two = newKey()
    const shown: unknown[] = []
    const { result, rerender } = renderHook(
      ({ queryKey }) => {
        const queryFn = () => (queryKey === one ? 'one' : Promise.reject(new Error('offline')))
        const query = useQuery({ queryKey, queryFn })
        shown.push(query.data)
        return query
      },
      { initialProps: { queryKey: one } },
    )
    await settle()
    expect(result.current.data).toBe('one')
    shown.length = 0
    rerender({ queryKey: two })
    await settle()
    expect(result.current).toMatchObject({ isError: true, isLoading: false })
    expect(shown.slice(1)).not.toContain('one') // React drops the first of the two renders.
  })

  it.each([
    ['', true, ['offline', 'online']],
    [' on a page that was opened without one', false, ['online']],
  ])('tries again by itself once the network is back%s', async (_, onLine, events) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
    vi.resetModules()
    const opened = await import('.')
    const queryKey = newKey()
    const queryFn = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce('here')
    const { result } = renderHook(() => opened.useQuery({ queryKey, queryFn }))
    await settle()
    expect(result.current.isError).toBe(true)
    for (const name of events) act(() => void window.dispatchEvent(new Event(name)))
    await settle()
    expect(result.current.data).toBe('here')
  })

  it('asks again at its interval, but not while the page is hidden', async () => {
    vi.useFakeTimers()
    const queryKey = newKey()
    const queryFn = vi.fn(() => queryFn.mock.calls.length)
    const { result } = renderHook(() => useQuery({ queryKey, queryFn, refetchInterval: 10_000 }))
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    await act(() => vi.advanceTimersByTimeAsync(30_000))
    expect(result.current.data).toBe(1)
    hidden.mockReturnValue(false)
    await act(() => vi.advanceTimersByTimeAsync(10_000))
    expect(result.current.data).toBe(2)
  })

  it('is over a failure once the next round brings data', async () => {
    vi.useFakeTimers()
    const queryFn = vi.fn(async () => 'back').mockRejectedValueOnce(new Error('offline'))
    const queryKey = newKey()
    const { result } = renderHook(() => useQuery({ queryKey, queryFn, refetchInterval: 10_000 }))
    await act(() => vi.advanceTimersByTimeAsync(0))
    expect(result.current.isError).toBe(true)
    await act(() => vi.advanceTimersByTimeAsync(10_000))
    expect(result.current).toMatchObject({ data: 'back', isError: false, error: null })
  })

  it('keeps newer data when an older answer comes late', async () => {
    const key = newKey()
    let answer = (_: string) => {}
    const slow = queryClient.fetchQuery({
      queryKey: key,
      queryFn: () => new Promise<string>((resolve) => (answer = resolve)),
    })
    await Promise.resolve()
    queryClient.setQueryData(key, 'new')
    answer('old')
    expect(await slow).toBe('new')
    expect(queryClient.getQueryData(key)).toBe('new')
  })
})

describe('useMutation', () => {
  it('puts the cache back when the change fails, also where nothing was cached', async () => {
    const list = newKey()
    const count = newKey()
    queryClient.setQueryData(list, ['a'])
    const failure = new Error('refused')
    const { result } = renderHook(() =>
      useMutation({
        mutationFn: () => Promise.reject(failure),
        invalidateQueries: [list, count],
        onOptimisticUpdate: (name: string) => {
          queryClient.setQueryData(list, ['a', name])
          queryClient.setQueryData(count, 2)
        },
      }),
    )
    await act(async () => result.current.mutate('b'))
    expect([queryClient.getQueryData(list), queryClient.getQueryData(count)]).toEqual([['a'], undefined])
    expect(result.current).toMatchObject({ isError: true, error: failure, isLoading: false })
    await act(async () => expect(result.current.mutateAsync('b')).rejects.toBe(failure))
  })

  it('shows on every screen what it changed', async () => {
    const key = newKey()
    let names = ['a']
    const query = renderHook(() => useQuery({ queryKey: key, queryFn: () => names }))
    await settle()
    const { result } = renderHook(() =>
      useMutation({ mutationFn: (name: string) => (names = [...names, name]), invalidateQueries: [key] }),
    )
    expect(await act(() => result.current.mutateAsync('b'))).toEqual(['a', 'b'])
    await settle()
    expect(query.result.current.data).toEqual(['a', 'b'])
  })

  it('takes no answer for fresh that was asked for before the change', async () => {
    const queryKey = newKey()
    let answer = (_: string) => {}
    const queryFn = vi
      .fn<() => Promise<string>>(async () => 'new')
      .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    const { result } = renderHook(() => useQuery({ queryKey, queryFn }))
    queryClient.invalidateQueries(queryKey)
    answer('old')
    await settle()
    expect(result.current.data).toBe('new')
  })
})
