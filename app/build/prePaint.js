try {
  let theme = localStorage.getItem('kvr-theme')
  if (theme !== 'dark' && theme !== 'light' && theme !== 'pink')
    theme = matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light'
  document.documentElement.setAttribute('data-theme', theme)
} catch {
  document.documentElement.setAttribute('data-theme', 'light')
}
// The secret of a link from a mail leaves the address before the page asks for anything else.
if (location.pathname === '/auth/callback' && location.search + location.hash)
  history.replaceState({ mailLink: location.search }, '', location.pathname)
