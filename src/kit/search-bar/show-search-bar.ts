import { reactive, shallowReactive } from 'vue'
import { hideKeyboard } from '@/core/device/soft-keyboard'
import { openLayer } from '@/core/overlays/layers'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import type { KeyFilter } from '../fields/keypress-validation'
import SearchBarView from './search-bar-view.vue'

export interface SearchBarOptions {
  /** The default is "Search". */
  placeholder?: string
  /** "number" shows a number keypad and removes leading zeros from the term, so that "0" becomes an empty text. */
  inputType?: 'search' | 'text' | 'tel' | 'number'
  searchTerm?: string
  /** Which characters can be typed: a filter of `$keypressValidation`. `type` is the kind that it is given. */
  keyPress?: KeyFilter
  type?: string
  /** A regular expression for the whole term. If the term doesn't match, only its matching characters are kept. */
  pattern?: string
  disable?: boolean
  keyDown?: (event: KeyboardEvent) => void
  keyUp?: (event: KeyboardEvent) => void
  /** False leaves the bar open when the term is submitted. */
  autoClose?: boolean
  /** Runs if the associate closes the bar with its arrow or by leaving the field. */
  runOnClose?: () => void
  /** Runs at every change. It may return another term to show. */
  searchTermChanged?: (term: string) => string | void
}

export interface SearchBar {
  readonly options: SearchBarOptions
  readonly placeholder: string
  searchTerm: string
  /** True while the bar fades out. Until then it covers the header, so that a second tap hits no button there. */
  leaving: boolean
  change: (term: string) => void
  submit: () => void
  close: () => void
  /** Removes the bar. Returns whether it was still open. */
  remove: () => boolean
}

const FADE = 250

/** Resolves when the associate submits a term. It stays pending if the bar is closed in any other way. */
type SearchBarResult = Promise<string> & {
  /** Adds a listener that gets the term at each change. */
  progress: (hear: (term: string) => void) => SearchBarResult
  /** Removes the bar and returns `result`. */
  close: <T>(result?: T) => T | undefined
}

const shown = shallowReactive<{ searchBar?: SearchBar }>({})

/** A search field over the header, for typing a number instead of scanning it. */
export const $kvSearchBar = {
  showSearchBar(options: SearchBarOptions = {}): SearchBarResult {
    shown.searchBar?.remove()
    const listeners: ((term: string) => void)[] = []
    let resolve: (term: string) => void

    const bar: SearchBar = reactive({
      options,
      placeholder: options.placeholder || text('searchText'),
      searchTerm: options.searchTerm ?? '',
      leaving: false,

      change(term: string) {
        bar.searchTerm = matching(term, options.pattern)
        listeners.forEach((hear) => hear(bar.searchTerm))
        bar.searchTerm = options.searchTermChanged?.(bar.searchTerm) || bar.searchTerm
      },
      submit() {
        $kvToastr.forgetErrors()
        resolve(options.inputType === 'number' ? withoutLeadingZeros(bar.searchTerm) : bar.searchTerm)
        if (options.autoClose !== false) bar.remove()
      },
      close() {
        if (bar.remove()) options.runOnClose?.()
      },
      remove() {
        const isOpen = !layer.isClosed
        layer.close()
        return isOpen
      },
    })

    const layer = openLayer({
      component: SearchBarView,
      props: { bar },
      overHeader: true,
      holdsScans: false,
      fade: FADE,
      onClosed() {
        bar.leaving = true
        hideKeyboard()
      },
    })
    shown.searchBar = bar

    const result: SearchBarResult = Object.assign(new Promise<string>((settle) => (resolve = settle)), {
      progress(hear: (term: string) => void) {
        listeners.push(hear)
        return result
      },
      close<T>(handedBack?: T) {
        bar.remove()
        return handedBack
      },
    })
    return result
  },

  /** The last search bar that was opened. */
  getSearchBarInfo: () => shown,
}

function matching(term: string, pattern: string | undefined) {
  if (!pattern || matches(term, pattern)) return term
  return [...term].filter((character) => matches(character, pattern)).join('')
}

const matches = (value: string, pattern: string) => new RegExp(`^(?:${pattern})$`).test(value)

const withoutLeadingZeros = (term: string) => term.replace(/^0+/, '')
