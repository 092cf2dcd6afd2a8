import { Switch } from '@components/Switch';
import { observer } from 'mobx-react';
import type { ShutdownTask } from '../../logic/records/ShutdownTask';
import { describeTask } from './describeTask';
import { RowWithControl } from './RowWithControl';
import type { SanitizerShutdownListPageStore } from './SanitizerShutdownListPageStore';

interface TaskRowProps {
  task: ShutdownTask;
  store: SanitizerShutdownListPageStore;
  open: (task: ShutdownTask) => void;
}

export const TaskRow = observer(function TaskRow({ task, store, open }: TaskRowProps) {
  const { time, description } = describeTask(task);
  return (
    <RowWithControl title={time} subTitle={description} onClick={() => open(task)}>
      <Switch
        label={time}
        value={store.isOn(task)}
        pending={store.pendingTask?.index === task.index}
        onValueChange={() => store.toggle(task)}
      />
    </RowWithControl>
  );
});
