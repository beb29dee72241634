/**
 * For a button: while one call is under way, another tap gets that call's answer and starts nothing,
 * whatever it was given. (What is ordered does matter: see `Placement`.) Whatever takes the button
 * away belongs into the work, so that no tap slips in between the answer and the next screen.
 */
export function singleFlight<Given extends unknown[], Answer>(
  work: (...given: Given) => Promise<Answer>,
): (...given: Given) => Promise<Answer> {
  let underWay: Promise<Answer> | undefined
  return (...given) => {
    underWay ??= work(...given).finally(() => {
      underWay = undefined
    })
    return underWay
  }
}
