import { expect, test } from 'vitest'
import { lateClass } from './late-class'

test('what a page asks of a class that is still coming is done in order, also after a lost script', async () => {
  const heard: string[] = []
  class Picker {
    constructor(readonly name: string) {}
    show(what: string) {
      heard.push(`${this.name} shows ${what}`)
    }
  }
  let tries = 0
  const load = async () => {
    if (!tries++) throw new Error('lost')
    return Picker
  }
  const picker = new (lateClass(load, ['show']))('The picker')
  void picker.show('stores')
  await picker.show('one of them')
  expect(heard).toEqual(['The picker shows stores', 'The picker shows one of them'])
})
