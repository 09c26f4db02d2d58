import { expect, it, vi } from 'vitest'
import { config } from '@/shared/services/config'
import { interceptExternalLinks, pathOfDeepLink } from '.'

it.each([
  ['kelvora://calendar', '/calendar'],
  ['kelvora://project/p1?tab=crew#top', '/project/p1?tab=crew#top'],
  ['https://kelvora.test/settings', '/settings'],
  ['https://evil.test/settings', null],
  ['https://kelvora.test//evil.test', null],
  ['https://evil.test/?x=kelvora.test', null],
  ['javascript:alert(1)', null],
  ['kelvora:////evil.test', null],
])('finds the place that %s means', (link, path) => {
  vi.spyOn(config, 'publicOrigin', 'get').mockReturnValue('https://kelvora.test')
  expect(pathOfDeepLink(link)).toBe(path)
})

it('opens other sites in the browser of the phone, also those that only name ours', async () => {
  const open = vi.fn(async () => {})
  vi.stubGlobal('kvrPhoneShell', { isNativePlatform: () => true, Plugins: { Browser: { open } } })
  const stop = interceptExternalLinks()
  const click = (href: string) => {
    document.body.innerHTML = `<a href="${href}"><b>Link</b></a>`
    return document
      .querySelector('b')
      ?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  const evil = `https://evil.test/?x=${location.hostname}`
  expect([click(evil), click('/calendar'), click(`http://${location.hostname}/a`)]).toEqual([
    false,
    true,
    true,
  ])
  await vi.waitFor(() => expect(open.mock.calls).toEqual([[{ url: evil }]]))
  stop()
})
