// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { AgeVerification } from './age-verification'

test('the age check has a question even if the site’s configuration has none', () => {
  const ageCheck = new AgeVerification(document.body, { webId: 'tarrow-finch' })
  // For a site without settings for an age check, the backend answers null. The merchant's page asks anyway.
  ageCheck.config = { webId: 'tarrow-finch', ageVerification: null as never }
  ageCheck._deploy()
  expect(document.querySelector('iframe')?.src).toContain('Are%20you%20over%2021')
})
