/** Vant calls these a list or a grid, but gives them no rows: as a group of buttons a screen reader can read them. */
const ROLES = {
  group: '.van-picker-column__wrapper, .van-calendar__days',
  button: '.van-calendar__day[role], .van-index-bar__index',
}

function amend(box: HTMLElement) {
  for (const [role, places] of Object.entries(ROLES))
    for (const place of box.querySelectorAll(places)) place.setAttribute('role', role)
  // The arrow keys lead to the other letters.
  for (const letter of box.querySelectorAll('.van-index-bar__index'))
    letter.setAttribute('tabindex', letter.previousElementSibling ? '-1' : '0')
}

/** For an element in which Vant draws such widgets, now or later. */
export const vWidgetRoles = {
  mounted(box: HTMLElement) {
    amend(box)
    new MutationObserver(() => amend(box)).observe(box, { childList: true, subtree: true })
  },
}
