import { defineStore } from 'pinia'
import * as dictionaries from '@/api/dictionaries'
import { isAccepted } from '@/api/envelope'
import type { NewsReport } from '@/api/info/news'
import { onSessionEnd } from '@/shell/sessionEnd'
import { store } from '..'

interface KindChip {
  dictName: string
  dictKey: string | number
}

interface SelectedLists {
  infoAppIdNewsReportHotList: NewsReport[]
  infoAppIdNewsReportTopList: NewsReport[]
  /** The page of rows that the lists came with. Only those of the first page are kept. */
  pageNo: number
}

/** What the lists of the intelligence tab share with the reading pages. */
const useStore = defineStore('ciaInfo', {
  state: () => ({
    /** The item whose reading page was just left: its read count is fetched again. */
    backNrId: '' as string | number,
    backNrType: '',
    carefulDataList: [] as NewsReport[],
    focusDataList: [] as NewsReport[],
    nrTypeList: [] as KindChip[],
    /** Asks the report section to reload. */
    cancelCollectionRefreshReportPage: false,
    infoAppIdNewsReportHotList: [] as NewsReport[],
    infoAppIdNewsReportTopList: [] as NewsReport[],
  }),
  actions: {
    SET_BACKNRIDTYPE(item: { backNrId: string | number; backNrType: string }) {
      this.backNrId = item.backNrId
      this.backNrType = item.backNrType
    },
    SET__CARE_DATALIST({ carefulDataList }: { carefulDataList: NewsReport[] }) {
      this.carefulDataList = carefulDataList
    },
    SET__FOCUS_DATALIST({ focusDataList }: { focusDataList: NewsReport[] }) {
      this.focusDataList = focusDataList
    },
    SET_NR_TYPE_LIST(chips: KindChip[]) {
      this.nrTypeList = chips
    },
    SET_INFO_SELECTED_LIST({ pageNo, ...lists }: SelectedLists) {
      if (pageNo !== 1) return
      this.infoAppIdNewsReportHotList = lists.infoAppIdNewsReportHotList
      this.infoAppIdNewsReportTopList = lists.infoAppIdNewsReportTopList
    },
    SET_REFRESH_REPORT_PAGE(isAsked: boolean) {
      this.cancelCollectionRefreshReportPage = isAsked
    },
    /** The kinds that the filter offers. */
    async getDictInCache() {
      const answer = await dictionaries.entries.info({ key: 'nr_type' })
      const kinds = isAccepted(answer) ? answer.result : []
      const chips = ['图文', '视频'].flatMap((dictName, index) =>
        kinds[index] ? [{ dictName, dictKey: kinds[index].dictKey }] : [],
      )
      this.SET_NR_TYPE_LIST(chips)
      return answer
    },
  },
})

export const useCiaInfo = () => useStore(store)

onSessionEnd(() => useCiaInfo().$reset())
