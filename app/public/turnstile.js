// Runs alone in a browser sheet of the phone shell, which waits for the answer as a link of its own scheme.
;(() => {
  const longestLoadMs = 20000
  const find = (id) => document.getElementById(id)
  const nonce = (new URLSearchParams(location.search).get('s') || '').replace(/[^A-Za-z0-9_-]/g, '').slice(0, 64)
  let isAnswered = false

  function answer(name, value) {
    if (isAnswered) return
    isAnswered = true
    const back = nonce ? `&s=${encodeURIComponent(nonce)}` : ''
    location.href = `kelvora://turnstile?${name}=${encodeURIComponent(value)}${back}`
  }

  function fail(code) {
    const reason = code || 'error'
    find('message').hidden = true
    find('error').textContent = `Verification failed (${reason}). Tap to try again.`
    find('error').hidden = false
    find('retry').hidden = false
    answer('error', reason)
    return true // Tells the widget that the error is handled.
  }

  let siteKey = ''
  window.onloadTurnstileCallback = () => {
    clearTimeout(patience)
    try {
      window.turnstile.render('#widget', {
        sitekey: siteKey,
        appearance: 'interaction-only',
        retry: 'auto',
        callback: (token) => {
          find('message').textContent = 'Done — returning to the app…'
          answer('token', token)
        },
        'error-callback': fail,
        'timeout-callback': () => fail('timeout'),
      })
    } catch {
      fail('render')
    }
  }

  find('retry').addEventListener('click', () => location.reload())
  const patience = setTimeout(() => fail('render'), longestLoadMs)
  const readKey = (address) =>
    fetch(address)
      .then((response) => response.json())
      .then((settings) => settings.captchaSiteKey)
  // The build knows the key of a hosted backend, our own server that of its settings.
  readKey('/turnstile.json')
    .catch(() => null)
    .then((key) => key || readKey('/api/config'))
    .then((key) => {
      siteKey = key
      const script = document.createElement('script')
      script.src =
        'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit&onload=onloadTurnstileCallback'
      script.onerror = () => fail('render')
      document.head.append(script)
    })
    .catch(() => fail('render'))
})()
