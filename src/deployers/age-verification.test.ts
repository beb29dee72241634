// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test } from 'vitest'
import { AgeVerification } from './age-verification'

test('a page with a gate asks, whether or not its site has words for that', () => {
  const gate = new AgeVerification(document.body, { webId: 'tarrow-finch' })
  // As the backend says that there are none.
  gate.config = { webId: 'tarrow-finch', ageVerification: null as never }
  gate._deploy()
  expect(document.querySelector('iframe')?.src).toContain('Are%20you%20over%2021')
})
