import { Button } from '@components/Button';
import { CellList } from '@components/CellList';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { BleConstant } from '../../logic/BleConstant';
import type { ShutdownTask } from '../../logic/records/ShutdownTask';
import { SanitizerShutdownListPageStore } from './SanitizerShutdownListPageStore';
import { TaskRow } from './TaskRow';

/** The scheduled times at which a sanitizer turns on and off. */
@observer
export class SanitizerShutdownListPage extends BaseComponent<
  SanitizerShutdownListPageStore,
  ScreenProps<'sanitizerShutdownListPage'>
> {
  constructor(props: ScreenProps<'sanitizerShutdownListPage'>) {
    super(props, new SanitizerShutdownListPageStore());
  }

  private readonly open = (shutdownTask?: ShutdownTask) => {
    // A function, because the list may change while the next screen is open.
    const shutdownTaskList = () => this.store.tasks.value ?? [];
    if (!shutdownTask && shutdownTaskList().length >= BleConstant.SHUTDOWN_TASK_MAX_COUNT) {
      this.showHUDMessage(strings('sanitizerShutdownListPage.countLimitTitle'));
      return;
    }
    const { savedSlots } = this.store;
    this.navigate('sanitizerShutdownSettingPage', { shutdownTask, shutdownTaskList, savedSlots });
  };

  private readonly renderTask = (task: ShutdownTask) => (
    <TaskRow task={task} store={this.store} open={this.open} />
  );

  override render() {
    const { tasks } = this.store;
    const add = strings('sanitizerShutdownListPage.addButtonTitle');
    const empty = strings('sanitizerShutdownListPage.emptyTitle');
    return (
      <Page
        fill
        // A new task needs a free slot, which can't be found before the list is loaded.
        footer={<Button title={add} disabled={!tasks.value} onPress={() => this.open()} />}
      >
        <LoadableView data={tasks} empty={{ icon: 'clockOutline', text: empty }}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={({ index }) => String(index)}
              renderRow={this.renderTask}
              onRefresh={tasks.refresh}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}
