import { observer } from 'mobx-react';
import { Component, type ReactNode } from 'react';
import { hasContent, type Loadable } from '../Loadable';
import { type EmptyState, StateView } from './StateView';

interface LoadableViewProps<Data> {
  data: Loadable<Data>;
  /** Draws what has come. */
  children: (value: NonNullable<Data>) => ReactNode;
  /** For an answer without anything in it, or a list without rows. */
  empty?: EmptyState;
}

/** Shows what a screen reads, or why it isn't there: `<LoadedView of={store.about}>{(about) => …}`. */
@observer
export class LoadableView<Data> extends Component<LoadableViewProps<Data>> {
  override componentDidMount() {
    this.props.data.hasView = true;
  }

  override componentWillUnmount() {
    this.props.data.hasView = false;
  }

  override render() {
    const { data, children, empty } = this.props;
    const { value, state, errorMessage } = data;
    if (hasContent(value)) {
      return children(value);
    }
    // What was seen to be empty stays so while it is asked for again.
    if (state === 'ready' || (state === 'loading' && value !== undefined)) {
      return empty && <StateView {...empty} state="empty" />;
    }
    return <StateView state={state} text={errorMessage} onRetry={data.load} />;
  }
}
