/** Sets a cookie for the whole site, for as long as the browser allows. Doesn't encode name and value. */
export function setCookie(name: string, value: string, page: Document = document) {
  clearCookie(name, page)
  page.cookie = `${name}=${value}; expires=Fri, 31 Dec 9999 23:59:59 GMT; path=/`
}

export function clearCookie(name: string, page: Document = document) {
  page.cookie = `${name}=; expires=Thu, 01 Jan 1970 00:00:00 UTC`
}
