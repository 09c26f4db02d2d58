try {
  let theme = localStorage.getItem('kvr-theme')
  if (theme !== 'dark' && theme !== 'light' && theme !== 'pink')
    theme = matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light'
  document.documentElement.setAttribute('data-theme', theme)
} catch {
  document.documentElement.setAttribute('data-theme', 'light')
}
